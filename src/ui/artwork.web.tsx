import type { ArtworkProps } from './artwork';

/** Draws our own vector markup. */
export function Artwork({ xml, width, height }: ArtworkProps) {
  const sized = xml.replace('<svg', `<svg width="${width}" height="${height}" style="display:block"`);
  return <div style={{ width, height, flexShrink: 0 }} dangerouslySetInnerHTML={{ __html: sized }} />;
}
