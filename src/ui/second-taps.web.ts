import { isDoubleTap } from './later-press';

// Who taps twice means one thing. A browser shows the next screen at once, and the second tap would press what stands
// there in the same place: "Save" where "Next" was, or the button of a form that nobody has filled in yet.

const PRESSABLE = 'button, a, input, select, textarea, [tabindex]';

let last = { at: 0, x: 0, y: 0 };
/** Not every browser counts the taps of a finger. */
let tappedTwice = false;
let pressed: Element | null = null;

function touched({ pointerType, timeStamp, clientX, clientY }: PointerEvent) {
  const tap = { at: timeStamp, x: clientX, y: clientY };
  tappedTwice = pointerType === 'touch' && isDoubleTap(last, tap);
  last = tap;
}

function clicked(event: MouseEvent) {
  const target = event.target instanceof Element ? event.target.closest(PRESSABLE) : null;
  const isSecond = tappedTwice || event.detail > 1;
  tappedTwice = false;
  if (isSecond && target !== pressed) {
    event.preventDefault();
    event.stopPropagation();
  } else pressed = target;
}

export function dropSecondTaps() {
  window.addEventListener('pointerdown', touched, true);
  window.addEventListener('click', clicked, true);
}
