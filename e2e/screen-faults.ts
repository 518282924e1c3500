import type { Page } from '@playwright/test';

import { cutTexts } from './cut-texts.ts';
import { dictionaryOf } from './texts.ts';

const NAMED = 'button|link|tab|radio|checkbox|switch|slider|textbox|searchbox|combobox|dialog';

/** What a screen reader finds without a name, and what the keyboard reaches though it is hidden. */
async function namelessControls(page: Page): Promise<string[]> {
  const spoken = (await page.locator('body').ariaSnapshot()).split('\n');
  const nameless = spoken.filter((line) => new RegExp(`^ *- (${NAMED})\\b(?! ["/])`).test(line));
  const silent = page.locator(
    'img:not([alt]), [aria-hidden=true] :is(a, button, input, textarea, [tabindex="0"]):not([tabindex="-1"])',
  );
  const elements = await silent
    .filter({ visible: true })
    .evaluateAll((found) => found.map((element) => element.outerHTML.slice(0, 200)));
  return [...nameless, ...elements];
}

/** Tells the app's own texts and its figures from what people have written. */
function ownTexts(language: string) {
  const patterns = Object.values(dictionaryOf(language))
    .map((text) => text.replaceAll('\n', ' '))
    .filter((text) => text.replaceAll(/\{\{.*?\}\}|[^\p{L}]/gu, '').length > 1)
    .map((text) =>
      text
        .split(/\{\{.*?\}\}/)
        .map((part) => RegExp.escape(part))
        .join('.+'),
    );
  const ours = new RegExp(`^(?:${patterns.join('|')})$`, 'u');
  return (text: string) => ours.test(text.trim()) || /^[^\p{L}]*\d[^\p{L}]*$/u.test(text);
}

/** What leads away from a screen: back, close, cancel; a bar of tabs counts, too. */
export function waysBack(language: string): string[] {
  const texts = dictionaryOf(language);
  return ['common.back', 'common.close', 'common.cancel', 'settings.signOut'].map((key) => texts[key]!);
}

/** Everything on the open screen that somebody would stumble over, each with a word that tells its kind. */
export async function faultsOf(page: Page, language = 'en'): Promise<string[]> {
  const texts = dictionaryOf(language);
  const english = dictionaryOf('en');
  const own = new Set(Object.values(texts));
  const [cut, nameless, others] = [
    await cutTexts(page),
    await namelessControls(page),
    await page.evaluate(lookAround, {
      ways: waysBack(language),
      keys: Object.keys(english),
      foreign: Object.values(english).filter((text) => /[a-z] [a-z]/.test(text) && !own.has(text)),
    }),
  ];
  const isOurs = ownTexts(language);
  return [
    // People's own words may end in an ellipsis where the line has an end; the app's never do, nor does a figure.
    ...cut.map((text) => `${isOurs(text) ? 'cut' : 'cut name'}: ${text}`),
    ...nameless.map((control) => `nameless: ${control.trim()}`),
    ...others,
  ];
}

type Known = { ways: string[]; keys: string[]; foreign: string[] };

/** Runs in the page. */
function lookAround({ ways, keys, foreign }: Known): string[] {
  const found: string[] = [];
  const PRESSED =
    'button, a[href], input, textarea, [role=button], [role=link], [role=tab], [role=radio], [role=checkbox], [role=switch]';
  const seen = (element: Element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true, contentVisibilityAuto: true });
  const nameOf = (element: Element) =>
    (element.getAttribute('aria-label') ?? element.textContent.trim()).slice(0, 60) || element.tagName;

  if (document.documentElement.scrollWidth > innerWidth + 1) found.push('the page scrolls sideways');

  // The screen that is open, and no other that lies below it.
  const controls = [...document.querySelectorAll<HTMLElement>(PRESSED)].filter(
    (element) => seen(element) && !element.closest('[aria-hidden=true], [inert]'),
  );
  const leads = (element: Element) => element.role === 'tab' || element.getAttribute('role') === 'tab';
  if (!controls.some((control) => leads(control) || ways.includes(nameOf(control))))
    found.push('no way back');

  // Whoever hears them one after the other has to know which is which; a heading between them tells.
  let before = '';
  for (const element of document.querySelectorAll(`${PRESSED}, :is(h1, h2, h3)`)) {
    if (!seen(element) || element.closest('[aria-hidden=true], [inert]')) continue;
    const spoken = element.matches('h1, h2, h3') ? '' : (element.ariaLabel ?? element.textContent);
    if (spoken !== '' && spoken === before) found.push(`said twice: ${nameOf(element)}`);
    before = spoken;
  }

  // Small is fine with room around it, and inside a line of text.
  const boxes = controls.map((control) => ({ control, box: control.getBoundingClientRect() }));
  for (const { control, box } of boxes) {
    if (box.width === 0 || (box.width >= 24 && box.height >= 24)) continue;
    if (getComputedStyle(control).display === 'inline') continue;
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    const near = boxes.some(
      ({ control: other, box: at }) =>
        !other.contains(control) &&
        !control.contains(other) &&
        at.width > 0 &&
        at.left < x + 12 &&
        at.right > x - 12 &&
        at.top < y + 12 &&
        at.bottom > y - 12,
    );
    if (near)
      found.push(`small target: ${nameOf(control)} ${Math.round(box.width)} × ${Math.round(box.height)}`);
  }

  // Answers a click, but not the keyboard.
  const reachable =
    'a[href], button, input, textarea, select, label, [tabindex], [role=radiogroup], [role=tablist]';
  for (const element of document.querySelectorAll('#root *')) {
    const pointer = getComputedStyle(element).cursor === 'pointer';
    if (!pointer || !seen(element) || element.closest('[aria-hidden=true], [inert]')) continue;
    if (element.closest(reachable) || element.querySelector(reachable)) continue;
    if (element.parentElement && getComputedStyle(element.parentElement).cursor === 'pointer') continue;
    found.push(`out of the keyboard's reach: ${nameOf(element)}`);
  }

  const known = new Set(keys);
  const other = new Set(foreign);
  type Piece = { text: string; block: Element; scroller: Element | null; places: DOMRect[] };
  const pieces: Piece[] = [];
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const scrollerOf = (element: Element | null): Element | null => {
    for (let place = element; place; place = place.parentElement) {
      const { overflowX, overflowY, position } = getComputedStyle(place);
      if (
        /auto|scroll/.test(overflowX + overflowY) ||
        position === 'fixed' ||
        place.matches('[role=dialog], [role=alert]')
      )
        return place;
    }
    return null;
  };
  /** Without what ends in an ellipsis or is hidden by something around it. */
  const shownOf = (place: DOMRect, block: Element): DOMRect => {
    let [left, top, right, bottom] = [place.left, place.top, place.right, place.bottom];
    for (let around: Element | null = block; around; around = around.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(around);
      const edges = around.getBoundingClientRect();
      if (overflowX !== 'visible') [left, right] = [Math.max(left, edges.left), Math.min(right, edges.right)];
      if (overflowY !== 'visible') [top, bottom] = [Math.max(top, edges.top), Math.min(bottom, edges.bottom)];
    }
    return new DOMRect(left, top, Math.max(0, right - left), Math.max(0, bottom - top));
  };
  while (walker.nextNode()) {
    const node = walker.currentNode;
    const parent = node.parentElement;
    const text = node.textContent?.trim() ?? '';
    if (!parent || text === '' || !seen(parent) || parent.closest('style, script')) continue;
    if (known.has(text) || /\{\{|undefined|\bNaN\b|\[object|\bnull\b/.test(text))
      found.push(`raw text: ${text}`);
    if (other.has(text)) found.push(`in English: ${text}`);
    let block: Element = parent;
    while (block.parentElement && getComputedStyle(block).display === 'inline') block = block.parentElement;
    const range = new Range();
    range.selectNodeContents(node);
    const places = [...range.getClientRects()]
      .map((place) => shownOf(place, block))
      .filter(({ width, height }) => width > 1 && height > 1);
    pieces.push({ text, block, scroller: scrollerOf(block), places });
  }
  for (const [at, one] of pieces.entries())
    for (const two of pieces.slice(at + 1)) {
      if (one.block === two.block || one.scroller !== two.scroller) continue;
      const over = one.places.some((a) =>
        two.places.some((b) => {
          const across = Math.min(a.right, b.right) - Math.max(a.left, b.left);
          const down = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top);
          return across > 3 && down > 0.4 * Math.min(a.height, b.height);
        }),
      );
      if (over) found.push(`overlap: ${one.text.slice(0, 50)} / ${two.text.slice(0, 50)}`);
    }
  return found;
}
