import type { Page } from '@playwright/test';

/** The texts on a screen that are wider or higher than their place, end in an ellipsis or have a word torn apart. */
export function cutTexts(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const outside = (from: number, to: number, [start, end]: readonly [number, number]) =>
      from < start - 1 || to > end + 1;

    /** What scrolls shows the rest; everything else around a text must have room for it. */
    function isCut(block: Element | null, drawn: DOMRect): boolean {
      let [across, down] = [true, true];
      for (let place = block; place && (across || down); place = place.parentElement) {
        const { overflowX, overflowY } = getComputedStyle(place);
        const { left, right, top, bottom } = place.getBoundingClientRect();
        if (/auto|scroll/.test(overflowX)) across = false;
        if (/auto|scroll/.test(overflowY)) down = false;
        if (across && (place === block || overflowX !== 'visible'))
          if (outside(drawn.left, drawn.right, [left, right])) return true;
        if (down && overflowY !== 'visible' && outside(drawn.top, drawn.bottom, [top, bottom])) return true;
      }
      return across && outside(drawn.left, drawn.right, [0, innerWidth]);
    }

    /** Addresses break anywhere, and so do Chinese and Japanese. */
    function isTorn(text: Text): boolean {
      if (/[@/]/.test(text.data)) return false;
      return [...text.data.matchAll(/[\p{L}\p{M}]+/gu)].some(({ 0: word, index }) => {
        if (/[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}]/u.test(word)) return false;
        const range = new Range();
        range.setStart(text, index);
        range.setEnd(text, index + word.length);
        const parts = Array.from(range.getClientRects()).filter(({ width }) => width > 0);
        return parts.some(({ top }) => top > parts[0]!.bottom - 1);
      });
    }

    const found: string[] = [];
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const text = texts.currentNode;
      let block = text.parentElement;
      if (!(text instanceof Text) || text.data.trim() === '') continue;
      if (!block?.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
      while (block && getComputedStyle(block).display === 'inline') block = block.parentElement;
      const range = new Range();
      range.selectNodeContents(text);
      if (isCut(block, range.getBoundingClientRect()) || isTorn(text)) found.push(text.data);
    }

    const pen = document.createElement('canvas').getContext('2d');
    for (const input of document.querySelectorAll('input')) {
      const { font, paddingLeft, paddingRight, letterSpacing } = getComputedStyle(input);
      if (!pen || !input.placeholder || !input.checkVisibility()) continue;
      pen.font = font;
      pen.letterSpacing = letterSpacing === 'normal' ? '0px' : letterSpacing;
      const room = input.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight);
      if (pen.measureText(input.placeholder).width > room + 1) found.push(input.placeholder);
    }
    return found;
  });
}
