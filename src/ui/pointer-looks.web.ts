import { colors } from './theme';

// What can be pressed answers the pointer, and the keyboard's focus shows, wherever the app draws it: nothing in a screen
// has to provide for it. The rules weigh nothing, so that a style can have its ring closer.

const PRESSABLE =
  ':is(button, a, [role=button], [role=link], [role=tab], [role=radio], [role=checkbox], [role=switch])';

const SHADE = 'rgba(22,51,0,0.07)';
const SHINE = 'rgba(255,255,255,0.14)';

const rules = [
  `:where(:focus-visible) { outline: 2px solid ${colors.forest}; outline-offset: 2px; box-shadow: 0 0 0 2px #fff;
    scroll-margin: 6px }`, // A page that scrolls to a control shows its ring, too.
  // Here and not in its style, which would outweigh what is pressed.
  '.key { background-color: var(--ground) }',
  '.key:active { background-color: var(--pressed) }',
  `[data-hover=light] { background-image: linear-gradient(${SHADE}, ${SHADE}) }`,
  // A chosen tab would take on the colour of those beside it.
  '[data-hover=light][aria-pressed=true] { background-image: none }',
  `[data-hover=dark] { background-image: linear-gradient(${SHINE}, ${SHINE}) }`,
  // Without an edge of its own, as a row or a text is, it gets one around it.
  `[data-hover=picture]::after { content: ''; position: absolute; inset: 0; border-radius: inherit; background: ${SHADE};
    pointer-events: none }`,
  `:is([data-hover=bare], [data-hover=row])::after { content: ''; position: absolute; inset: var(--air, 0) -8px;
    border-radius: 10px; background: ${SHADE}; pointer-events: none }`,
  // The round corners of the box would cut into that of its first and last row.
  '[data-hover=row] { --air: 4px }',
  // Where the box of a row would cut off its ring, that stands around the picture and not over it.
  '[data-ring]:focus-visible { outline: none !important; box-shadow: none }',
  `[data-ring]:focus-visible::after { content: ''; position: absolute; inset: 4px var(--side, 8px); border-radius: 10px;
    border: 2px solid ${colors.forest}; pointer-events: none }`,
  '[data-ring=bare] { --side: -8px }',
  // The smallest phones have no room for the longer hints; one that does not fit ends in dots.
  '@media (max-width: 359px) { ::placeholder { font-size: min(13px, var(--hint-size, 13px)) } }',
  '::placeholder { font-size: var(--hint-size) }',
  'input:placeholder-shown { text-overflow: ellipsis }',
  // No single word in the last line.
  'body { text-wrap-style: pretty }',
  // High contrast puts its own colours in place of the app's and drops all grounds: icons follow the text, what is chosen
  // has a frame, and the dots that explain a chart, which are nothing but their ground, keep it.
  `@media (forced-colors: active) {
    .glyph { fill: currentcolor }
    :is([aria-pressed=true], [aria-checked=true], [aria-selected=true])::after { content: ''; position: absolute; inset: 0;
      border: 3px solid Highlight; border-radius: inherit; pointer-events: none }
    div:empty[style^='background-color']:not([style*=filter]) { forced-color-adjust: none }
    div:empty[style^='background-color: rgb(22, 51, 0)'] { background-color: CanvasText !important }
    [fill='${colors.forest}'] { fill: CanvasText }
    [stroke='${colors.forest}'] { stroke: CanvasText }
  }`,
];

type Look = { element: HTMLElement; hover: 'light' | 'dark' | 'picture' | 'bare' | 'row' };

/** On the card itself, or as a layer that fills it. */
const hasGradient = (element: Element) =>
  [element, element.firstElementChild].some(
    (layer) => layer && getComputedStyle(layer).backgroundImage !== 'none',
  );

function lookOf(element: Element): Look['hover'] | null {
  if (hasGradient(element)) return 'picture'; // A shade in its place, or under it, would not be seen.
  const { backgroundColor, borderLeftWidth, borderRadius } = getComputedStyle(element);
  const [red = 0, green = 0, blue = 0, opacity = 1] = backgroundColor.match(/[\d.]+/g)?.map(Number) ?? [];
  if (opacity > 0.5) return red + green + blue < 300 ? 'dark' : 'light';
  // A line above a row only parts it from the one before.
  return borderLeftWidth !== '0px' || borderRadius !== '0px' ? 'light' : null;
}

/** In a box that cuts off what stands out of it, a row without sides of its own. */
function isBoxed(element: Element) {
  const { outlineOffset, paddingRight } = getComputedStyle(element);
  return outlineOffset === '-2px' && paddingRight === '0px';
}

/** In an open card: a row with air above and below, whose ring would touch what it begins and ends with. */
function isOpenRow(element: HTMLElement) {
  const { paddingTop, paddingRight } = getComputedStyle(element);
  return parseFloat(paddingTop) >= 8 && paddingRight === '0px' && shapeOf(element).hover === 'bare';
}

/** The part that has the shape: a block that shrinks while it is pressed has it inside. */
function shapeOf(pressable: HTMLElement): Look {
  const only = (element: Element | null) =>
    element?.childElementCount === 1 ? element.firstElementChild : null;
  const inner = only(pressable);
  for (const element of [inner, pressable, only(inner)]) {
    const hover = element && lookOf(element);
    if (element instanceof HTMLElement && hover) return { element, hover };
  }
  return { element: pressable, hover: isBoxed(pressable) ? 'row' : 'bare' };
}

let hovered: { pressable: Element; element: HTMLElement } | null = null;

function leave() {
  delete hovered?.element.dataset.hover;
  hovered = null;
}

function enter({ target, pointerType }: PointerEvent) {
  if (pointerType !== 'mouse' || !(target instanceof Element)) return;
  const pressable = target.closest<HTMLElement>(PRESSABLE);
  if (pressable === hovered?.pressable) return;
  leave();
  if (!pressable || pressable.ariaDisabled === 'true') return;
  const { element, hover } = shapeOf(pressable);
  element.dataset.hover = hover;
  hovered = { pressable, element };
}

/**
 * A ring drawn along the edge of a row would lose its corners to the round ones of the box, and without sides of the row's
 * own cross what that begins with.
 */
function ring({ target }: FocusEvent) {
  if (!(target instanceof HTMLElement)) return;
  const { outlineOffset, borderRadius } = getComputedStyle(target);
  if (isBoxed(target) || (target.matches(PRESSABLE) && isOpenRow(target))) target.dataset.ring = 'bare';
  else if (outlineOffset === '-2px' && borderRadius === '0px') target.dataset.ring = 'sided';
}

/** A browser leaves what the keyboard reaches in a sideways row where it is, if only a corner of it can be seen. */
function reveal({ target }: FocusEvent) {
  if (!(target instanceof HTMLElement) || !target.matches(':focus-visible')) return;
  requestAnimationFrame(() => {
    const { left, right } = target.getBoundingClientRect();
    if (left < 0 || right > innerWidth) target.scrollIntoView({ block: 'nearest', inline: 'center' });
  });
}

export function showPointer() {
  const { sheet } = document.head.appendChild(document.createElement('style'));
  for (const rule of rules) sheet?.insertRule(rule);
  window.addEventListener('pointerover', enter);
  window.addEventListener('focusin', ring);
  window.addEventListener('focusin', reveal);
  document.documentElement.addEventListener('pointerleave', leave);
}
