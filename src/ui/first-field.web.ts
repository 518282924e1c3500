import { controlsIn, isDrawn } from './controls.web';
import { hasMouse } from './has-mouse.web';

const TYPED = ':is(input, textarea):not([readonly], [disabled], [aria-hidden])';
/** Browsers know an input for searching by its Enter key. */
const SEARCH = '[enterkeyhint=search]';
/** A drop-down tells whether something is chosen. */
const CHOSEN = '[data-chosen]:not([disabled], [aria-disabled=true])';

/** Whether no foot covers it, and no scrolling is needed to see it whole. */
function isInSight(field: HTMLElement, around: HTMLElement): boolean {
  const { bottom } = field.getBoundingClientRect();
  for (let box = field.parentElement; box && around.contains(box); box = box.parentElement) {
    const cuts = box === around || /auto|scroll/.test(getComputedStyle(box).overflowY);
    if (cuts && box.getBoundingClientRect().bottom < bottom) return false;
  }
  return true;
}

/** What can be seen without scrolling; a search over a form comes last. */
function fieldsIn(around: HTMLElement, fields: string): HTMLElement[] {
  return Array.from(around.querySelectorAll<HTMLElement>(fields))
    .filter((field) => isDrawn(field) && isInSight(field, around))
    .sort((a, b) => Number(a.matches(SEARCH)) - Number(b.matches(SEARCH)));
}

function focus(control: HTMLElement | undefined): boolean {
  control?.focus({ preventScroll: true });
  return control !== undefined && document.activeElement === control;
}

/** Gives the first text field the focus where that brings up no keyboard and moves nothing; tells whether it did. */
export function focusFirstField(around: unknown): boolean {
  if (!(around instanceof HTMLElement) || !hasMouse()) return false;
  if (around.contains(document.activeElement) && document.activeElement?.matches(TYPED)) return true;
  return focus(fieldsIn(around, TYPED)[0]);
}

function isEmpty(field: HTMLElement): boolean {
  const { chosen } = field.dataset;
  return chosen === undefined ? 'value' in field && field.value === '' : chosen === 'false';
}

/**
 * Makes a panel ready for the keyboard: its first empty field has the focus, else what is chosen in it, else its first
 * control, but never the one that closes it, which Enter would press.
 */
export function focusPanel(panel: HTMLElement) {
  if (!hasMouse()) return;
  const [head] = panel.children;
  const fields = fieldsIn(panel, `${TYPED}, ${CHOSEN}`);
  const controls = controlsIn(panel).filter((control) => isDrawn(control) && !head?.contains(control));
  const chosen = controls.find(
    (control) => control.matches('[aria-pressed=true]') && isInSight(control, panel),
  );
  focus(fields.find(isEmpty) ?? fields[0] ?? chosen ?? controls[0]);
}
