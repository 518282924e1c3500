import { CONTROLS, controlsIn, focusHeading, HEADING, isWithinReach, topDialog } from './controls.web';
import { hasMouse } from './has-mouse.web';

// A control that is busy, or gone with what it has done, loses the focus, and a browser gives it to nothing in its place:
// whoever works by keyboard or by ear would have to look for their place from the top. It goes back to the control once that
// is ready again, else to what has come where it stood, else to where they were before.

/** Screens, sheets and forms that know better have placed the focus by then. */
const PATIENCE_MS = 120;
const REMEMBERED = 20;
const FINISHING = '[data-finish]';

/** What had the focus, the latest last. */
let used: HTMLElement[] = [];
/** Where the latest one stood before it was removed. */
let gap: { inside: Node; after: Node | null } | null = null;
/** The person goes elsewhere by themselves: to the browser's own controls, or beside everything. */
let leaving = false;
let waiting = false;

const isLost = () => document.activeElement === null || document.activeElement === document.body;

function focused({ target }: FocusEvent) {
  if (!(target instanceof HTMLElement)) return;
  // What scrolls can have the focus, too, and in a low window a question gives it to that in place of its first button.
  if (!target.matches(`${CONTROLS}, ${HEADING}, a`)) {
    if (!leaving) controlsIn(target).some(focus);
    return;
  }
  used = used.filter((element) => element.isConnected && element !== target).slice(1 - REMEMBERED);
  used.push(target);
  gap = null;
  leaving = false;
}

function pointed({ target }: PointerEvent) {
  leaving = !(target instanceof Node && used.at(-1)?.contains(target));
}

function lookAfter() {
  if (waiting || leaving) return;
  waiting = true;
  setTimeout(() => {
    waiting = false;
    if (isLost() && !leaving) place();
  }, PATIENCE_MS);
}

function changed(changes: MutationRecord[]) {
  const latest = used.at(-1);
  if (!latest || !isLost()) return;
  let gone: Node = gap?.inside ?? latest;
  for (const { removedNodes, target, previousSibling } of changes) {
    if (!Array.from(removedNodes).some((node) => node.contains(gone))) continue;
    gap = { inside: target, after: previousSibling };
    gone = target;
  }
  lookAfter();
}

function focus(element: HTMLElement): boolean {
  // A touch screen would bring up its keyboard.
  if (!isWithinReach(element) || (element.matches('input, textarea') && !hasMouse())) return false;
  if (element.matches(HEADING)) focusHeading(element);
  else element.focus({ preventScroll: true });
  return document.activeElement === element;
}

function focusNext({ inside, after }: NonNullable<typeof gap>, latest: HTMLElement): boolean {
  if (!(inside instanceof HTMLElement)) return false;
  // "Save" stands where "Next" was: another Enter would skip the page that has come, which is read from its name on.
  const turned = latest.matches(FINISHING);
  const follows = (element: Element) =>
    !(turned && element.matches(FINISHING)) &&
    (!after || after.compareDocumentPosition(element) === Node.DOCUMENT_POSITION_FOLLOWING);
  const follow = (places: string) =>
    Array.from(inside.querySelectorAll<HTMLElement>(places)).filter(follows).some(focus);
  // A screen that has loaded is read from its name on, though "Back" stands above it.
  if ((latest.matches(HEADING) && follow(HEADING)) || follow(`${HEADING}, ${CONTROLS}`)) return true;
  return turned && Array.from(topDialog()?.querySelectorAll<HTMLElement>(HEADING) ?? []).some(focus);
}

function place() {
  const latest = used.at(-1);
  if (!latest || focus(latest) || !gap) return; // Without a gap it is busy, or its screen is covered.
  // A sheet leaves nothing in its place.
  if (gap.inside !== document.body && focusNext(gap, latest)) return;
  if (!used.findLast(focus)) Array.from(document.querySelectorAll<HTMLElement>(HEADING)).some(focus);
}

export function keepFocus() {
  document.addEventListener('focusin', focused);
  document.addEventListener('focusout', lookAfter);
  window.addEventListener('keydown', ({ key }) => (leaving = key === 'Tab'), true);
  window.addEventListener('pointerdown', pointed, true);
  new MutationObserver(changed).observe(document, {
    subtree: true,
    childList: true,
    attributeFilter: ['disabled', 'inert'],
  });
}
