import type { GlyphProps } from './glyph';

/** A browser draws these itself, at a tenth of the work. */
export function Glyph({ ground, lines, size, color }: GlyphProps) {
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 256 256"
      fill={String(color)}
      aria-hidden
      className="glyph"
      style={{ display: 'block', flexShrink: 0 }}
    >
      {ground ? <path d={ground} opacity={0.2} /> : null}
      <path d={lines} />
    </svg>
  );
}
