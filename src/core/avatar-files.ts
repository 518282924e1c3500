import { invalidateAvatar } from './avatar-links';
import { avatarFileToDelete, avatarPathFor, isAvatarTooBig } from './avatars';
import { supabase } from './backend';
import { bytesOf } from './base64';
import { ownFailure } from './errors';
import { failed, leavesOpen, type Outcome, succeeded } from './outcome';
import { deleteRow, updateRow } from './table-writes';

const bucket = () => supabase.storage.from('avatars');

/** Stores a record's photo and gives its path; the record does not name it yet. */
export async function uploadAvatarBytes(base64: string, recordId: string): Promise<Outcome<string>> {
  if (isAvatarTooBig(base64)) return ownFailure('photo_too_big');
  const path = avatarPathFor(recordId);
  const { error } = await bucket().upload(path, bytesOf(base64).buffer, {
    contentType: 'image/jpeg',
    upsert: true,
    cacheControl: '0',
  });
  if (error) return failed({ message: error.message, code: error.statusCode });
  invalidateAvatar(path);
  return succeeded(path);
}

/** A file that stays behind is harmless, so failures are ignored. */
async function removeAvatarFile(path: string | null): Promise<void> {
  if (path)
    await bucket()
      .remove([path])
      .catch(() => {});
}

/** Removes the photo that a value names, if any; for records that are gone. */
export async function removeAvatarOf(value: string | null | undefined): Promise<void> {
  await removeAvatarFile(avatarFileToDelete(value, null));
}

/**
 * A removal of the former photo that came late takes the new one, too, as long as no record names it: then it is stored
 * once more, and stays.
 */
async function restoreIfTaken(path: string, base64: string, recordId: string): Promise<Outcome<unknown>> {
  const { data } = await bucket().createSignedUrls([path], 60);
  return data && !data[0]?.signedUrl ? uploadAvatarBytes(base64, recordId) : succeeded();
}

/**
 * Stores a photo and lets `save` write its path into the record. At every step the record names a photo that exists:
 * the new file goes only when the server refused it and the record did not name that path before, the old one only
 * after the record has let go of it.
 */
export async function replacePhoto(
  base64: string,
  recordId: string,
  previous: string | null | undefined,
  save: (path: string) => Promise<Outcome<unknown>>,
): Promise<Outcome<string>> {
  const upload = await uploadAvatarBytes(base64, recordId);
  if (upload.error) return upload;
  const path = upload.data;
  const { error } = await save(path);
  if (error) {
    // Otherwise the record may name the new photo by now.
    if (!leavesOpen(error)) await removeAvatarFile(avatarFileToDelete(path, previous));
    return failed(error);
  }
  const kept = await restoreIfTaken(path, base64, recordId);
  if (kept.error) return failed(kept.error);
  await removeAvatarFile(avatarFileToDelete(previous, path));
  return succeeded(path);
}

/** The records that have a photo of their own. */
type Pictured = { id: string; avatar_url: string | null };
type PicturedTable = 'assets' | 'liabilities' | 'family_members';

function replacePhotoIn(table: PicturedTable) {
  return (base64: string, id: string, previous?: string | null): Promise<Outcome<string>> =>
    replacePhoto(base64, id, previous, (path) => updateRow(table, id, { avatar_url: path }));
}

export const uploadAssetAvatar = replacePhotoIn('assets');
export const uploadLiabilityAvatar = replacePhotoIn('liabilities');
export const uploadMemberAvatar = replacePhotoIn('family_members');

/** The rest of the record is stored; a photo that is not is only reported. */
export type PhotoReport = { photoLost: boolean };

/** Stores the photo that a record was saved with, a JPEG in base64, if there is one. */
export async function storePhoto(
  upload: ReturnType<typeof replacePhotoIn>,
  { id, avatar_url }: Pictured,
  photo: string | undefined,
): Promise<PhotoReport> {
  return { photoLost: photo !== undefined && (await upload(photo, id, avatar_url)).error !== null };
}

/** What is left out, or undefined, stays as it is; a photo goes once the record no longer names it. */
export async function updatePictured<T extends PicturedTable>(
  table: T,
  { id, avatar_url }: Pictured,
  changes: Parameters<typeof updateRow<T>>[2],
): Promise<Outcome> {
  const outcome = await updateRow(table, id, changes);
  if (!outcome.error && changes.avatar_url !== undefined)
    await removeAvatarFile(avatarFileToDelete(avatar_url, changes.avatar_url));
  return outcome;
}

export async function deletePictured(table: PicturedTable, { id, avatar_url }: Pictured): Promise<Outcome> {
  const outcome = await deleteRow(table, id);
  if (!outcome.error) await removeAvatarOf(avatar_url);
  return outcome;
}
