import { hasMouse } from './has-mouse.web';

const FIELDS = ':is(input, textarea):not([readonly], [disabled], [aria-hidden])';

/** Gives the first text field the focus where that brings up no keyboard and moves nothing; tells whether it did. */
export function focusFirstField(around: unknown): boolean {
  if (!(around instanceof HTMLElement) || !hasMouse()) return false;
  if (around.contains(document.activeElement) && document.activeElement?.matches(FIELDS)) return true;
  const field = around.querySelector<HTMLElement>(FIELDS);
  const inSight = field && field.getBoundingClientRect().bottom <= around.getBoundingClientRect().bottom;
  if (!inSight) return false;
  field.focus({ preventScroll: true });
  return document.activeElement === field;
}
