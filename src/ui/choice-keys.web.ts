import { useLayoutEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { elementIn } from './controls.web';
import { isShortcut } from './shortcut';

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

const choicesIn = (group: HTMLElement) =>
  Array.from(group.querySelectorAll<HTMLElement>('[role=radio]:not([aria-disabled=true])'));

function nextChoice(choices: readonly HTMLElement[], from: HTMLElement, key: string) {
  if (key === 'Home') return choices[0];
  if (key === 'End') return choices.at(-1);
  const step = STEPS[key];
  return step && choices.at((choices.indexOf(from) + step) % choices.length);
}

/** Arrow keys choose in a group, as they do in a browser's own; where a choice ends the matter they only lead to it. */
function arrowPressed(event: KeyboardEvent) {
  const { key, target } = event;
  if (isShortcut(event) || !(target instanceof HTMLElement) || !target.matches('[role=radio]')) return;
  const group = target.closest<HTMLElement>('[role=radiogroup]');
  const next = group && nextChoice(choicesIn(group), target, key);
  if (!next) return;
  event.preventDefault();
  next.focus();
  // Pressing what is chosen may take the choice back.
  if (group.dataset.ends === undefined && !next.matches('[aria-checked=true]')) next.click();
}

const DRAWN_CHOICES = ['checkbox', 'radio', 'switch', 'tab']
  .map((role) => `[role=${role}]:not(input, button, a)`)
  .join();

/** The space bar works a button; choices that are drawn by the app need telling that it works them as well. */
function spacePressed(event: KeyboardEvent) {
  const { target } = event;
  if (event.key !== ' ' || !(target instanceof HTMLElement) || !target.matches(DRAWN_CHOICES)) return;
  event.preventDefault(); // The page would scroll.
  if (!event.repeat) target.click();
}

/** Enter works a browser's own links, and those alone. The others let no key out, so it is met on its way in. */
function enterPressed(event: KeyboardEvent) {
  const { target } = event;
  if (event.key !== 'Enter' || !(target instanceof HTMLElement) || !target.matches('[role=link]:not(a)'))
    return;
  event.preventDefault(); // It would press what opens.
  if (!event.repeat) target.click();
}

let tabbing = false;

export function letKeysChoose() {
  window.addEventListener('keydown', arrowPressed);
  window.addEventListener('keydown', spacePressed);
  window.addEventListener('keydown', enterPressed, true);
  for (const type of ['keydown', 'keyup'] as const)
    window.addEventListener(type, ({ key }) => (tabbing = type === 'keydown' && key === 'Tab'), true);
}

/** For a group: Tab stops at it once, where one is or at what is chosen, and goes on behind it. */
export function useOneStop() {
  const ref = useRef<ViewInstance>(null);
  function stopOnce() {
    const group = elementIn(ref);
    if (!group) return;
    const choices = choicesIn(group);
    const focused = choices.find((choice) => choice === document.activeElement);
    // A sheet in which Tab goes round from its head tries every element from the last one on, also what is no stop.
    const strayed = tabbing && focused?.tabIndex === -1;
    const stop =
      (strayed ? choices.find(({ tabIndex }) => tabIndex === 0) : focused) ??
      choices.find((choice) => choice.matches('[aria-checked=true]')) ??
      choices[0];
    for (const choice of choices) choice.tabIndex = choice === stop ? 0 : -1;
    if (strayed) stop?.focus();
  }
  useLayoutEffect(stopOnce);
  return { ref, onFocus: stopOnce, onBlur: stopOnce };
}
