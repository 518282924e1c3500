import { readFileSync } from 'node:fs';

import { create, type Font } from 'fontkit';
import { LineBreaker } from 'linebreak';

import type { Foreign } from './engine.ts';
import type { Screen } from './layout.ts';
import type { View } from './views.ts';

/** A stretch of text in one style. */
export type Run = {
  text: string;
  family: string;
  size: number;
  spacing: number;
  lineHeight: number;
  props: Record<string, Foreign>;
};
/** `cut`: it goes on, but the paragraph may have no more lines. */
export type Line = { runs: Run[]; width: number; height: number; cut: boolean };

const REGULAR = 'BeVietnamPro_400Regular';
const SMALLEST = 4;

const fonts = new Map<string, Font>();
/** The system's own fonts can't be had here; the app's stand in for them. */
function fontOf(family: string): Font {
  const known = fonts.get(family);
  if (known) return known;
  const name = /^(BeVietnamPro|NotoSerif)/.test(family) ? family : REGULAR;
  const font = create(readFileSync(`assets/fonts/${name}.ttf`));
  if (font.type !== 'TTF') throw new Error(`${name} is no single font.`);
  fonts.set(family, font);
  return font;
}

/** Of letters that come from a font of the system: square in Asia and as signs, wider still as pictures. */
const widthElsewhere = (point: number) => (point > 0xffff ? 1.2 : point > 0x218f ? 1 : 0.6);
const isUnseen = (letter: string) => /[\p{Cf}\p{Mn}]/u.test(letter);

const widths = new Map<string, number>();
/** The width of a text in ems. */
function widthOf(text: string, family: string, features: string[]): number {
  const key = [family, ...features, text].join('|');
  const known = widths.get(key);
  if (known !== undefined) return known;
  const font = fontOf(family);
  let width = 0;
  let own = '';
  for (const letter of [...Array.from(text), '']) {
    const point = letter.codePointAt(0);
    if (point !== undefined && font.hasGlyphForCodePoint(point)) {
      own += letter;
      continue;
    }
    if (own) width += font.layout(own, features).advanceWidth / font.unitsPerEm;
    own = '';
    if (point !== undefined && !isUnseen(letter)) width += widthElsewhere(point);
  }
  widths.set(key, width);
  return width;
}

function widthOfRun({ text, family, size, spacing, props }: Run) {
  const tabular = [props.fontVariant].flat().includes('tabular-nums');
  return widthOf(text, family, tabular ? ['kern', 'tnum'] : ['kern']) * size + spacing * text.length;
}

function enlargementOf(
  { allowFontScaling, maxFontSizeMultiplier }: Record<string, Foreign>,
  fontScale: number,
) {
  if (allowFontScaling === false) return 1;
  return maxFontSizeMultiplier > 0 ? Math.min(fontScale, maxFontSizeMultiplier) : fontScale;
}

/** The texts of a paragraph, each in the style that it has or inherits. */
function runsOf({ kind, props, children }: View, screen: Screen, inherited: Record<string, Foreign>): Run[] {
  if (kind === 'RCTRawText') {
    const { fontFamily: family = REGULAR, fontSize = 14, letterSpacing = 0, lineHeight } = inherited;
    const enlargement = enlargementOf(inherited, screen.fontScale);
    // Android heeds no limit there.
    const spread =
      screen.platform === 'android' && inherited.allowFontScaling !== false ? screen.fontScale : enlargement;
    const size = fontSize * enlargement;
    const { ascent, descent, lineGap, unitsPerEm } = fontOf(family);
    return [
      {
        text: inherited.textTransform === 'uppercase' ? props.text.toUpperCase() : String(props.text),
        family,
        size,
        spacing: letterSpacing,
        lineHeight: lineHeight ? lineHeight * spread : ((ascent - descent + lineGap) / unitsPerEm) * size,
        props: inherited,
      },
    ];
  }
  const given = Object.entries(props).filter(([, value]) => value !== undefined && value !== null);
  const style = { ...inherited, ...Object.fromEntries(given) };
  return children.flatMap((child) => runsOf(child, screen, style));
}

const HANGUL = /^[가-힣]{2}$/;

function linesOf(runs: Run[], room: number, most: number): Line[] {
  const text = runs.map((run) => run.text).join('');
  const wholeWords = runs[0]?.props.lineBreakStrategyIOS === 'hangul-word';

  function between(from: number, to: number): Run[] {
    let start = 0;
    return runs.flatMap((run) => {
      const part = run.text.slice(Math.max(0, from - start), Math.max(0, to - start)).replace('\n', '');
      start += run.text.length;
      return part ? [{ ...run, text: part }] : [];
    });
  }
  const drawn = (from: number, to: number) =>
    between(from, to).reduce((width, run) => width + widthOfRun(run), 0);
  /** Blanks at the end of a line may stand out. */
  const fits = (from: number, to: number) => {
    const end = from + text.slice(from, to).trimEnd().length;
    return drawn(from, end) <= room + 0.01;
  };

  const lines: [from: number, to: number][] = [];
  const breaks = new LineBreaker(text);
  let from = 0;
  let to = 0;
  for (let next = breaks.nextBreak(); next; next = breaks.nextBreak()) {
    const { position, required } = next;
    if (wholeWords && HANGUL.test(text.slice(position - 1, position + 1))) continue;
    if (to > from && !fits(from, position)) {
      lines.push([from, to]);
      from = to;
    }
    // A word wider than the whole line breaks wherever the line ends.
    while (!fits(from, position)) {
      to = from + 1;
      while (fits(from, to + 1)) to++;
      lines.push([from, to]);
      from = to;
    }
    to = position;
    if (required && text[to - 1] === '\n') {
      lines.push([from, to]);
      from = to;
    }
  }
  if (from < text.length || lines.length === 0) lines.push([from, text.length]);

  const shown = most > 0 ? lines.slice(0, most) : lines;
  return shown.map(([start, end], index) => {
    const cut = index === most - 1 && lines.length > most;
    const parts = between(start, cut ? text.length : end);
    return {
      runs: parts,
      cut,
      // What wraps takes all the width that it may have.
      width: lines.length > 1 && Number.isFinite(room) ? room : Math.min(room, drawn(start, end)),
      height: Math.max(...(parts.length > 0 ? parts : runs).map((run) => run.lineHeight), 0),
    };
  });
}

type Paragraph = { lines: Line[]; width: number; height: number; top: number; shrunk: number };

/** Breaks a text into lines as phones do, in this much room; one that may shrink does so until it fits. */
export function paragraphIn(view: View, room: number, screen: Screen): Paragraph {
  const runs = runsOf(view, screen, {});
  const most = Number(view.props.numberOfLines ?? 0);
  const largest = Math.max(...runs.map(({ size }) => size), 0);
  let shrunk = 1;
  let lines = linesOf(runs, room, most);
  while (view.props.adjustsFontSizeToFit && lines.some((line) => line.cut) && shrunk * largest > SMALLEST) {
    shrunk -= 0.02;
    const smaller = runs.map((run) => ({
      ...run,
      size: run.size * shrunk,
      lineHeight: run.lineHeight * shrunk,
    }));
    lines = linesOf(smaller, room, most);
  }
  // Android leaves room above the first line for the font's highest marks, unless the line's height is given.
  const [first] = runs;
  let top = 0;
  if (
    screen.platform === 'android' &&
    first &&
    !first.props.lineHeight &&
    first.props.includeFontPadding !== false
  ) {
    const { ascent, bbox, unitsPerEm } = fontOf(first.family);
    top = ((bbox.maxY - ascent) / unitsPerEm) * first.size * shrunk;
  }
  return {
    lines,
    shrunk,
    top,
    width: Math.max(0, ...lines.map((line) => line.width)),
    height: lines.reduce((height, line) => height + line.height, top),
  };
}
