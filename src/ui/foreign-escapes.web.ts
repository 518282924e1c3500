// Overlays close on the release of Escape. Where the page did not see the key go down, it closed the browser's own
// calendar, menu or search; and an input method gives up a word with it, of which some browsers tell by this code alone.
const OF_INPUT_METHOD = 229;

let escaping = false;

function pressed({ key, isComposing, keyCode }: KeyboardEvent) {
  escaping = key === 'Escape' && !isComposing && keyCode !== OF_INPUT_METHOD;
}

function released(event: KeyboardEvent) {
  if (event.key !== 'Escape') return;
  if (!escaping) event.stopPropagation();
  escaping = false;
}

export function dropForeignEscapes() {
  window.addEventListener('keydown', pressed, true);
  window.addEventListener('keyup', released, true);
}
