import { existsSync, globSync, readFileSync } from 'node:fs';

import type { Foreign } from './engine.ts';
import {
  isDrawing,
  isField,
  isHeader,
  isText,
  isWindow,
  placedIn,
  textIn,
  type Frame,
  type Screen,
} from './layout.ts';
import { paragraphIn, type Line } from './lettering.ts';
import type { View } from './views.ts';

type Props = Record<string, Foreign>;

const escape = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('"', '&quot;');

function inkOf(value: Foreign): string {
  if (typeof value !== 'number') return value ?? 'transparent';
  const [alpha = 0, ...rgb] = [24, 16, 8, 0].map((bits) => (value >>> bits) & 255);
  return `rgb(${rgb.join(' ')} / ${alpha / 255})`;
}

const sizeOf = (value: Foreign) => (typeof value === 'number' ? `${value}px` : value);
const SIDES = ['Top', 'Right', 'Bottom', 'Left'];
const CORNERS = {
  TopLeft: 'top-left',
  TopRight: 'top-right',
  BottomLeft: 'bottom-left',
  BottomRight: 'bottom-right',
};

/** The look of a view as a browser is told of it. */
function styleOf(props: Props, { x, y, width, height }: Frame): string {
  const css = [`left:${x}px;top:${y}px;width:${width}px;height:${height}px`];
  const say = (name: string, value: Foreign) =>
    value !== undefined && value !== null && css.push(`${name}:${value}`);
  say('background-color', props.backgroundColor && inkOf(props.backgroundColor));
  say('opacity', props.opacity);
  say('z-index', props.zIndex);
  say('border-radius', sizeOf(props.borderRadius));
  for (const [corner, name] of Object.entries(CORNERS))
    say(`border-${name}-radius`, sizeOf(props[`border${corner}Radius`]));
  for (const side of SIDES) {
    const thickness = props[`border${side}Width`] ?? props.borderWidth;
    const ink = inkOf(props[`border${side}Color`] ?? props.borderColor ?? 0xff000000);
    if (thickness)
      say(`border-${side.toLowerCase()}`, `${thickness}px ${props.borderStyle ?? 'solid'} ${ink}`);
  }
  if (props.overflow === 'hidden' || props.overflow === 'scroll') say('overflow', 'hidden');
  if (Array.isArray(props.boxShadow)) {
    const shadows = props.boxShadow.map(
      ({ offsetX, offsetY, blurRadius = 0, spreadDistance = 0, color }) =>
        `${offsetX}px ${offsetY}px ${blurRadius}px ${spreadDistance}px ${inkOf(color)}`,
    );
    say('box-shadow', shadows.join());
  }
  if (Array.isArray(props.transform)) {
    const steps = props.transform.flatMap((step) => Object.entries(step));
    say(
      'transform',
      steps.map(([name, value]) => `${name}(${[value].flat().map(sizeOfStep(name)).join()})`).join(' '),
    );
  }
  return css.join(';');
}

const sizeOfStep = (name: string) => (name.startsWith('translate') ? sizeOf : String);

const DRAWN: Record<string, string> = {
  RNSVGCircle: 'circle',
  RNSVGClipPath: 'clipPath',
  RNSVGDefs: 'defs',
  RNSVGEllipse: 'ellipse',
  RNSVGGroup: 'g',
  RNSVGLine: 'line',
  RNSVGLinearGradient: 'linearGradient',
  RNSVGPath: 'path',
  RNSVGPattern: 'pattern',
  RNSVGRadialGradient: 'radialGradient',
  RNSVGRect: 'rect',
  RNSVGTSpan: 'tspan',
  RNSVGText: 'text',
};
const SHAPE = [
  'd',
  'cx',
  'cy',
  'r',
  'rx',
  'ry',
  'x',
  'y',
  'x1',
  'y1',
  'x2',
  'y2',
  'width',
  'height',
  'opacity',
];
const ENDS = ['butt', 'round', 'square'];

/** A part of a drawing, from what the phones' library for them is handed. */
function drawing({ kind, props, children }: View): string {
  const name = DRAWN[kind];
  if (!name) throw new Error(`Nothing draws ${kind}.`);
  const said: string[] = [];
  const say = (attribute: string, value: Foreign) =>
    value !== undefined && value !== null && said.push(`${attribute}="${escape(String(value))}"`);
  for (const attribute of SHAPE) say(attribute, props[attribute]);
  for (const brush of ['fill', 'stroke']) {
    const paint = props[brush];
    if (paint) say(brush, paint.brushRef ? `url(#${paint.brushRef})` : inkOf(paint.payload));
    else if (props.propList?.includes(brush)) say(brush, 'none');
  }
  say('id', props.name);
  say('clip-path', props.clipPath && `url(#${props.clipPath})`);
  say('transform', props.matrix && `matrix(${props.matrix.join(' ')})`);
  if (props.patternUnits === 1) say('patternUnits', 'userSpaceOnUse');
  say('patternTransform', props.patternTransform && `matrix(${props.patternTransform.join(' ')})`);
  say('stroke-width', props.strokeWidth);
  say('stroke-linecap', ENDS[props.strokeLinecap]);
  say('stroke-dasharray', props.strokeDasharray && [props.strokeDasharray].flat().join(' '));
  say('stroke-dashoffset', props.strokeDashoffset);
  say('fill-opacity', props.fillOpacity);
  say('stroke-opacity', props.strokeOpacity);
  say('font-size', props.font?.fontSize);
  say('font-family', props.font?.fontFamily);
  say('text-anchor', props.font?.textAnchor);
  const stops: string[] = [];
  for (let at = 0; at < (props.gradient?.length ?? 0); at += 2)
    stops.push(`<stop offset="${props.gradient[at]}" stop-color="${inkOf(props.gradient[at + 1])}"/>`);
  if (stops.length > 0) say('gradientUnits', props.gradientUnits ? 'userSpaceOnUse' : 'objectBoundingBox');
  const inside = escape(props.content ?? '') + stops.join('') + children.map(drawing).join('');
  return `<${name} ${said.join(' ')}>${inside}</${name}>`;
}

function drawingIn({ props, children }: View): string {
  const { minX, minY, vbWidth, vbHeight, align } = props;
  const box = vbWidth
    ? `viewBox="${minX} ${minY} ${vbWidth} ${vbHeight}" preserveAspectRatio="${align}"`
    : '';
  return `<svg width="100%" height="100%" ${box}>${children.map(drawing).join('')}</svg>`;
}

/** A picture's path in one word. */
const wordOf = (file: string) =>
  file
    .replace(/\.\w+$/, '')
    .toLowerCase()
    .replace(/[\\/]/g, '_')
    .replace(/\W/g, '');
const PICTURES = new Map(globSync('src/pictures/**/*.webp').map((file) => [wordOf(file), file]));

/** Phones know a picture by its path (iOS) or by that in one word (Android). */
function picture({ source, contentFit = 'cover' }: Props): string {
  const uri = String([source].flat()[0]?.uri ?? '');
  const [, path = ''] = /assets\/(.+)$/.exec(uri) ?? [];
  const file = existsSync(path) ? path : PICTURES.get(wordOf(uri.replace(/^.*\//, '')));
  if (!file) return '<div class="all" style="background:#8883"></div>';
  return `<img class="all" style="object-fit:${contentFit}" src="data:image/webp;base64,${readFileSync(file, 'base64')}">`;
}

function gradient({ colors, locations, startPoint = [0.5, 0], endPoint = [0.5, 1] }: Props): string {
  const stops = (colors ?? []).map((ink: Foreign, at: number) =>
    locations ? `${inkOf(ink)} ${locations[at] * 100}%` : inkOf(ink),
  );
  const turn = Math.atan2(endPoint[1] - startPoint[1], endPoint[0] - startPoint[0]) + Math.PI / 2;
  return `<div class="all" style="background:linear-gradient(${turn}rad,${stops.join()})"></div>`;
}

function lineOf({ runs, height, cut }: Line, y: number, textAlign: string | undefined): string {
  const spans = runs.map(({ text, family, size, spacing, props }) => {
    const { color = 0xff000000, textDecorationLine = 'none', fontVariant = 'normal' } = props;
    const look = `font:${size}px ${family},sans-serif;line-height:${height}px;letter-spacing:${spacing}px`;
    const more = `color:${inkOf(color)};text-decoration:${textDecorationLine};font-variant-numeric:${[fontVariant].flat().join(' ')}`;
    return `<span style="${look};${more}">${escape(text)}</span>`;
  });
  const look = `left:0;right:0;top:${y}px;height:${height}px;text-align:${textAlign ?? 'left'}`;
  return `<div class="line" style="${look};${cut ? 'overflow:hidden' : ''}">${spans.join('')}</div>`;
}

const numberOr0 = (...values: Foreign[]) => values.find((value) => typeof value === 'number') ?? 0;

/** Letters that belong together, parted by the end of a line. A mail address has nowhere better to break. */
const tearsWord = (lines: Line[]) =>
  lines.slice(1).some(({ runs }, before) => {
    const [start = ''] = /\S*$/.exec(lines[before]?.runs.at(-1)?.text ?? '') ?? [];
    const [end = ''] = /^\S*/.exec(runs[0]?.text ?? '') ?? [];
    const parted = /[\p{Ll}\p{Lu}\p{Nd}]$/u.test(start) && /^[\p{Ll}\p{Lu}\p{Nd}]/u.test(end);
    return parted && !(start + end).includes('@');
  });

const wordsIn = (lines: Line[]) => lines.flatMap(({ runs }) => runs.map((run) => run.text)).join('');

/** What somebody would stumble over: texts that are cut off, torn, hard to read or partly out of sight, huge buttons. */
export type Complaint = `${'cut off' | 'torn' | 'tiny' | 'beyond the edge' | 'swollen'}: ${string}`;

/** Shrunk below this, a text is no longer read beside its neighbours. */
const READABLE = 0.7;
/** More than any button leaves above and below its title. */
const SWOLLEN = 100;

/** Draws the screen as a page for a browser, and tells what is wrong with it. */
export function paint(shown: View[], frames: Map<number, Frame>, screen: Screen) {
  const complaints = new Set<Complaint>();
  const windows: string[] = [];

  /** What may grow fills the page in the phones' layout, where a browser leaves it as high as its content. */
  function checkButton({ props, children: [title, ...others] }: View, { height }: Frame) {
    if (!props.borderRadius || !title || others.length > 0 || !isText(title)) return;
    if (height - (frames.get(title.tag)?.height ?? 0) < SWOLLEN) return;
    complaints.add(`swollen: ${wordsIn(paragraphIn(title, Infinity, screen).lines)}`);
  }

  function letters(view: View, { width, height }: Frame, x: number, scrollsAside: boolean): string {
    const { props } = view;
    const left = numberOr0(props.paddingLeft, props.paddingHorizontal, props.padding);
    const right = numberOr0(props.paddingRight, props.paddingHorizontal, props.padding);
    const field = isField(view);
    const room = field && !props.multiline ? Infinity : width - left - right + 0.4;
    const text = paragraphIn(field ? textIn(view) : view, room, screen);
    const said = wordsIn(text.lines);
    if (!field && said.trim() && x + width > 0) {
      if (text.lines.some(({ cut }) => cut)) complaints.add(`cut off: ${said}`);
      if (tearsWord(text.lines)) complaints.add(`torn: ${said}`);
      if (text.shrunk < READABLE) complaints.add(`tiny: ${said}`);
      if (!scrollsAside && (x < -1 || x + Math.min(width, text.width) > screen.width + 1))
        complaints.add(`beyond the edge: ${said}`);
    }
    let y =
      text.top +
      (field && !props.multiline
        ? (height - text.height) / 2
        : numberOr0(props.paddingTop, props.paddingVertical, props.padding));
    const lines = text.lines.map((line) => {
      y += line.height;
      return lineOf(line, y - line.height, props.textAlign);
    });
    const clip = field ? ';overflow:hidden' : '';
    return `<div style="left:${left}px;right:${right}px;top:0;bottom:0${clip}">${lines.join('')}</div>`;
  }

  function contentOf(view: View, frame: Frame, x: number, scrollsAside: boolean): string {
    const { kind, props } = view;
    if (isText(view) || isField(view)) return letters(view, frame, x, scrollsAside);
    if (isDrawing(view)) return drawingIn(view);
    if (isHeader(view))
      return props.hidden
        ? ''
        : `<b>‹</b><i style="color:${inkOf(props.titleColor)}">${escape(props.title)}</i>`;
    if (kind.endsWith('Image')) return picture(props);
    const aside = scrollsAside || (props.overflow === 'scroll' && props.flexDirection === 'row');
    checkButton(view, frame);
    const inside = inFront(view).map((child) => draw(child, x, aside));
    if (kind.endsWith('LinearGradient')) inside.unshift(gradient(props));
    if (kind.endsWith('BlurView')) inside.unshift('<div class="all" style="background:#fffd"></div>');
    return inside.join('');
  }

  function draw(view: View, around: number, scrollsAside: boolean): string {
    const frame = frames.get(view.tag);
    if (!frame || view.props.display === 'none') return '';
    const above = isWindow(view);
    const place = above ? { ...frame, x: 0, y: 0 } : frame;
    const x = above ? 0 : around + frame.x;
    const layer = windows.length; // One that belongs to a window lies on it.
    if (above) windows.push('');
    const part = `<div style="${styleOf(view.props, place)}">${contentOf(view, frame, x, scrollsAside)}</div>`;
    if (above) windows[layer] = part;
    return above ? '' : part;
  }

  const screens = shown.map((view) => draw(view, 0, false));
  const keyboard = `<div class="keyboard" style="height:${screen.keyboard ?? 0}px"></div>`;
  return { page: `${HEAD}${screens.join('')}${windows.join('')}${keyboard}`, complaints: [...complaints] };
}

/** Routes that are only made ready are no part of the picture. */
const inFront = (view: View) => placedIn(view).filter(({ props }) => props.activityState !== 0);

const FACES = globSync('assets/fonts/*.ttf').map((file) => {
  const family = file.replace(/^.*[\\/]|\.ttf$/g, '');
  return `@font-face{font-family:${family};src:url(data:font/ttf;base64,${readFileSync(file, 'base64')})}`;
});
const HEAD = `<!doctype html><meta charset="utf-8"><style>${FACES.join('')}
body{margin:0;overflow:hidden}
div{position:absolute;box-sizing:border-box;isolation:isolate}
.all,svg{position:absolute;inset:0;width:100%;height:100%}
.keyboard{left:0;right:0;bottom:0;background:#d1d4da}
.line{white-space:pre;text-overflow:ellipsis;font-size:0}
i,b{position:absolute;bottom:12px;font:17px BeVietnamPro_500Medium}
i{left:56px;right:56px;text-align:center}
b{left:20px}
</style>`;
