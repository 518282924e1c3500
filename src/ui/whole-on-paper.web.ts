import { canScroll } from './scroll-keys.web';

// A screen scrolls within the window, so paper would show what the window shows, cut off at the right. For printing, the
// page grows with what scrolls and shrinks to the width of a sheet. The tabs lead nowhere there, and beside them Firefox
// would leave a page empty.

/** Of A4 between a browser's usual margins; Letter is a little wider. */
const PAPER_WIDTH = 700;

const rules = `@media print {
  html { zoom: var(--paper); print-color-adjust: exact; -webkit-print-color-adjust: exact }
  nav { display: none !important }
  html, body, [data-printed] { position: relative !important; inset: auto !important; height: auto !important;
    max-height: none !important; overflow: visible !important; transform: none !important; contain: none !important }
}`;

function unroll() {
  document.documentElement.style.setProperty('--paper', String(Math.min(1, PAPER_WIDTH / innerWidth)));
  const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
  let screen = middle;
  // One that is seen whole has nothing to scroll, and would stay empty on a page that grows with what does.
  while (screen && !canScroll(screen)) screen = screen.parentElement;
  for (let around = screen ?? middle; around; around = around.parentElement)
    around.setAttribute('data-printed', '');
}

function rollUp() {
  for (const element of document.querySelectorAll('[data-printed]')) element.removeAttribute('data-printed');
}

export function printWhole() {
  document.head.appendChild(document.createElement('style')).textContent = rules;
  window.addEventListener('beforeprint', unroll);
  window.addEventListener('afterprint', rollUp);
}
