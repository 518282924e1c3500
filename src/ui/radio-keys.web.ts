import { isShortcut } from './shortcut';

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/** Arrow keys choose in a group, as they do in a browser's own; where a choice ends the matter they only lead to it. */
function pressed(event: KeyboardEvent) {
  const { key, target } = event;
  const step = STEPS[key];
  if (step === undefined || isShortcut(event)) return;
  if (!(target instanceof HTMLElement) || !target.matches('[role=radio]')) return;
  const group = target.closest<HTMLElement>('[role=radiogroup]');
  if (!group) return;
  event.preventDefault();
  const choices = Array.from(group.querySelectorAll<HTMLElement>('[role=radio]:not([aria-disabled=true])'));
  const next = choices.at((choices.indexOf(target) + step) % choices.length);
  next?.focus();
  if (group.dataset.ends === undefined) next?.click();
}

export const letArrowsChoose = () => window.addEventListener('keydown', pressed);
