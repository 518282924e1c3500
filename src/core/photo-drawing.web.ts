import { ownFailure } from './errors';
import { type Outcome, succeeded } from './outcome';
import type { Photo, ShapeOf } from './photo-drawing';
import { isCanvasTrue } from './true-canvas';

/**
 * The photo as a JPEG in base64. Rejects where it cannot be read. It is drawn at the size it is stored in: a canvas of a large
 * photo's own size would stay empty without a word.
 */
export async function drawPhoto({ uri }: Photo, shapeOf: ShapeOf): Promise<Outcome<string>> {
  if (!isCanvasTrue()) return ownFailure('canvas_blocked');
  const image = new Image();
  image.src = uri;
  await image.decode();
  const { naturalWidth, naturalHeight } = image;
  const { crop, resize, compress } = shapeOf(naturalWidth, naturalHeight);
  const part = crop ?? { originX: 0, originY: 0, width: naturalWidth, height: naturalHeight };
  const scale = resize?.width ? resize.width / part.width : (resize?.height ?? part.height) / part.height;

  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(part.width * scale));
  canvas.height = Math.max(1, Math.round(part.height * scale));
  const brush = canvas.getContext('2d');
  if (!brush) return ownFailure('photo_read');
  brush.imageSmoothingQuality = 'high';
  const { width, height } = canvas;
  brush.drawImage(image, part.originX, part.originY, part.width, part.height, 0, 0, width, height);
  if (isEmpty(brush.getImageData(0, 0, width, height))) return ownFailure('photo_read');
  // A JPEG knows no transparency and would show it in black.
  brush.globalCompositeOperation = 'destination-over';
  brush.fillStyle = '#fff';
  brush.fillRect(0, 0, width, height);
  return succeeded(canvas.toDataURL('image/jpeg', compress).replace(/^.*,/, ''));
}

const isEmpty = ({ data }: ImageData) => data.every((value, place) => place % 4 !== 3 || value === 0);

/** Nothing stays behind in a browser. */
export function removePhotoCopies(): void {}
