import type { Page } from '@playwright/test';

/** The texts on a screen that are wider or higher than their place, end in an ellipsis or have a word torn apart. */
export function cutTexts(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    type Edges = { left: number; right: number; top: number; bottom: number };
    const across = (drawn: Edges, { left, right }: Edges) => drawn.left < left - 1 || drawn.right > right + 1;
    /** A line may be lower than its letters' full height, but not hidden. */
    const down = (drawn: Edges, { top, bottom }: Edges) => {
      const middle = (drawn.top + drawn.bottom) / 2;
      return middle < top || middle > bottom;
    };

    /** What scrolls shows the rest; everything else around a text must have room for it. */
    function isCut(block: Element | null, drawn: Edges): boolean {
      let [fixedAcross, fixedDown] = [true, true];
      for (let place = block; place; place = place.parentElement) {
        const { overflowX, overflowY } = getComputedStyle(place);
        const edges = place.getBoundingClientRect();
        fixedAcross &&= !/auto|scroll/.test(overflowX);
        fixedDown &&= !/auto|scroll/.test(overflowY);
        if (fixedAcross && (place === block || overflowX !== 'visible') && across(drawn, edges)) return true;
        if (fixedDown && overflowY !== 'visible' && down(drawn, edges)) return true;
      }
      return fixedAcross && across(drawn, { left: 0, right: innerWidth, top: 0, bottom: 0 });
    }

    /** Where each word is drawn, a place for each line; spaces and full stops may hang over the end of one. */
    const wordsOf = (text: Text) =>
      Array.from(text.data.matchAll(/\S*[^\s\p{Pe}\p{Po}]/gu), ({ 0: word, index }) => {
        const range = new Range();
        range.setStart(text, index);
        range.setEnd(text, index + word.length);
        return { word, places: Array.from(range.getClientRects()).filter(({ width }) => width > 0) };
      });

    /** Addresses, Chinese and Japanese may break anywhere, every language after a dash, and Korean at its signs. */
    const unbroken = /^[^\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}、，（）@/–—-]+$/u;
    const atSigns = /\p{sc=Hangul}.*[(%·]|[(%·].*\p{sc=Hangul}/u;

    /** Rows far down a list are laid out when they come into view. */
    const SEEN = { opacityProperty: true, visibilityProperty: true, contentVisibilityAuto: true };
    const found: string[] = [];
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const text = texts.currentNode;
      let block = text.parentElement;
      if (!(text instanceof Text) || text.data.trim() === '') continue;
      if (!block?.checkVisibility(SEEN) || block.getBoundingClientRect().right < 0) continue; // Drawn to be shared.
      while (block && getComputedStyle(block).display === 'inline') block = block.parentElement;
      const words = wordsOf(text);
      const torn = words.some(
        ({ word, places: [first, ...rest] }) =>
          unbroken.test(word) && !atSigns.test(word) && rest.some(({ top }) => top >= first!.bottom - 1),
      );
      if (torn || words.some(({ places }) => places.some((place) => isCut(block, place))))
        found.push(text.data);
    }

    const pen = document.createElement('canvas').getContext('2d')!;
    // Search boxes tell all that they search, as far as there is room, and end in an ellipsis.
    for (const input of document.querySelectorAll<HTMLInputElement>('input:not([enterkeyhint=search])')) {
      if (input.value !== '') continue; // Its letters may be larger than the hint's.
      const { paddingLeft, paddingRight } = getComputedStyle(input);
      const { fontWeight, fontSize, fontFamily, letterSpacing } = getComputedStyle(input, '::placeholder');
      pen.font = `${fontWeight} ${fontSize} ${fontFamily}`; // `font` is empty where figures have one width.
      pen.letterSpacing = letterSpacing === 'normal' ? '0px' : letterSpacing;
      const room = input.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight);
      if (input.checkVisibility() && pen.measureText(input.placeholder).width > room + 1)
        found.push(input.placeholder);
    }
    return found;
  });
}
