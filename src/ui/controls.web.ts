// What in a page can have the focus, and whether the person can get there now.

/** What a ref of a view holds: in a browser that is an element. */
export const elementIn = ({ current }: { current: unknown }) =>
  current instanceof HTMLElement ? current : null;

export const CONTROLS = 'button, input, textarea, [tabindex="0"]';
export const HEADING = 'h1, [role=heading]';

export const controlsIn = (around: Element) => Array.from(around.querySelectorAll<HTMLElement>(CONTROLS));

/** Screens below the open one stay in the page, but are not drawn. */
export const isDrawn = (element: Element) => element.getClientRects().length > 0;

/** The sheet, question or page that lies over all else. The ones below it lose their role. */
export const topDialog = () => document.querySelector('[role=dialog][aria-modal=true]');

export function isWithinReach(element: Element): boolean {
  const dialog = topDialog();
  return isDrawn(element) && (dialog === null || dialog.contains(element));
}

/** For what is new and has to be read before anything is pressed. */
export function focusHeading(heading: HTMLElement) {
  heading.tabIndex = -1;
  Object.assign(heading.style, { outline: 'none', boxShadow: 'none' });
  heading.focus({ preventScroll: true });
}
