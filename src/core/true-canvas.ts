/** Far apart, so that a browser's slight noise is no other colour. */
const known = [40, 130, 220];

/** Whether a canvas gives back what was drawn on it. Browsers that guard against recognition give back other colours. */
export function isCanvasTrue(): boolean {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 4;
  const brush = canvas.getContext('2d');
  if (!brush) return false;
  brush.fillStyle = `rgb(${known.join(' ')})`;
  brush.fillRect(0, 0, 4, 4);
  const { data } = brush.getImageData(0, 0, 4, 4);
  return data.every((value, place) => Math.abs(value - (known[place % 4] ?? 255)) < 8);
}
