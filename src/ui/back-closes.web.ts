// A browser's Back closes the topmost sheet, question or primer, as Android's does, and leaves the page alone. The browser
// has gone back by the time it tells, so it is sent forward again, and the overlay is closed as Escape closes it.
// From the app's first entry Back would leave the app: an overlay there gets a copy of the entry, the floor, to go back to.

type Entry = { id: string; floor?: boolean };

function isEntry(state: unknown): state is Entry {
  return typeof state === 'object' && state !== null && 'id' in state && typeof state.id === 'string';
}

/** The router numbers its entries from 0. */
const isFirst = ({ id }: Entry) => id.endsWith(':0');

const hasOverlay = () =>
  Array.from(document.querySelectorAll('[aria-modal=true]')).some(
    (overlay) => getComputedStyle(overlay).pointerEvents !== 'none', // It is fading out.
  );

let goingForward = false;
/** The entry that has its floor. */
let floored: string | null = null;

function wentBack(event: PopStateEvent) {
  const entry: unknown = event.state;
  if (!event.isTrusted) return;
  if (goingForward) {
    goingForward = false;
  } else if (hasOverlay()) {
    goingForward = true;
    history.forward();
    for (const type of ['keydown', 'keyup'])
      document.dispatchEvent(new KeyboardEvent(type, { key: 'Escape' }));
  } else if (isEntry(entry) && entry.floor) {
    floored = null;
    history.replaceState({ id: entry.id }, ''); // There may be nothing further back.
    history.back();
  } else return;
  event.stopImmediatePropagation();
}

/** An overlay that has opened takes the focus. */
function focused({ target }: FocusEvent) {
  const entry: unknown = history.state;
  if (!(target instanceof Element) || !target.closest('[aria-modal=true]')) return;
  if (!isEntry(entry) || !isFirst(entry) || entry.id === floored) return;
  floored = entry.id;
  history.replaceState({ ...entry, floor: true }, '');
  history.pushState({ id: entry.id }, '');
}

export function letBackClose() {
  window.addEventListener('popstate', wentBack, true);
  window.addEventListener('focusin', focused);
}
