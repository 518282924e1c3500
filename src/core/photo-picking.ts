import {
  type ImagePickerOptions,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';
import { Platform } from 'react-native';

import { centerSquare } from './avatars';
import { ownFailure } from './errors';
import { type Outcome, succeeded } from './outcome';
import { drawPhoto, removePhotoCopies, type ShapeOf } from './photo-drawing';
import { systemSheetGone } from './system-sheet-gone';

/** Longest sides in pixels. */
const avatarSide = 512;
const receiptSide = 1024;

const onePhoto: ImagePickerOptions = {
  mediaTypes: ['images'],
  allowsEditing: false,
  quality: 1,
  // An iPhone would otherwise decode some at their full size to hand them over.
  preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Current,
};

/** The first picked picture as a JPEG in base64; null when the person cancelled. */
async function jpegOf(
  picked: ImagePickerResult,
  shapeOf: ShapeOf,
  showWork?: () => void,
): Promise<Outcome<string | null>> {
  if (picked.canceled) return succeeded(null);
  const [photo] = picked.assets;
  if (!photo?.uri) return ownFailure('photo_read');
  showWork?.();
  try {
    return await drawPhoto(photo, shapeOf);
  } catch {
    return ownFailure('photo_read');
  }
}

const avatarShape: ShapeOf = (width, height) => {
  const crop = centerSquare(width, height);
  const side = crop?.width ?? Math.min(width || avatarSide, height || avatarSide);
  return { crop, resize: side > avatarSide ? { width: avatarSide } : undefined, compress: 0.8 };
};

const receiptShape: ShapeOf = (reportedWidth, reportedHeight) => {
  const width = reportedWidth || receiptSide;
  const height = reportedHeight || receiptSide;
  const fits = Math.max(width, height) <= receiptSide;
  const bound = width >= height ? { width: receiptSide } : { height: receiptSide };
  return { resize: fits ? undefined : bound, compress: 0.7 };
};

type Launch = (options: ImagePickerOptions) => Promise<ImagePickerResult>;

async function photoFrom(launch: Launch, shapeOf: ShapeOf, showWork?: () => void) {
  try {
    removePhotoCopies();
    // The picker closes before a photo has come down from a cloud. A browser may never tell that nothing was picked.
    if (Platform.OS !== 'web') showWork?.();
    const picked = await launch(onePhoto);
    const [photo] = await Promise.all([jpegOf(picked, shapeOf, showWork), systemSheetGone()]);
    return photo;
  } catch {
    return ownFailure('photo_read');
  }
}

/** A square photo for a record, from the library; null when the person cancelled. `showWork` tells that one is on its way. */
export function pickImageBase64(showWork?: () => void): Promise<Outcome<string | null>> {
  return photoFrom(launchImageLibraryAsync, avatarShape, showWork);
}

/** A receipt from the library; null when the person cancelled. */
export function pickReceiptBase64(): Promise<Outcome<string | null>> {
  return photoFrom(launchImageLibraryAsync, receiptShape);
}

/** A receipt from the camera; null when the person cancelled. */
export async function takeReceiptBase64(): Promise<Outcome<string | null>> {
  try {
    if (!(await requestCameraPermissionsAsync()).granted) return ownFailure('camera_denied');
  } catch {
    return ownFailure('photo_read');
  }
  return photoFrom(launchCameraAsync, receiptShape);
}

/** A receipt that the camera has left in a file. */
export function readReceiptBase64(uri: string): Promise<Outcome<string | null>> {
  return jpegOf({ canceled: false, assets: [{ uri, width: 0, height: 0 }] }, receiptShape);
}
