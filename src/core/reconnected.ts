import { AppState } from 'react-native';

import { fetchPulseRows } from './pulse';
import { onUnanswered } from './requests';

export const FIRST_TRY_MS = 5_000;
const LONGEST_WAIT_MS = 40_000;

/**
 * Runs when the device is connected again, until the returned function is called. Phones tell only browsers, so after a
 * request without an answer a small one is sent now and then, while the app is in use, until it is answered.
 */
export function onReconnected(run: () => void): () => void {
  let wait = FIRST_TRY_MS;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tryLater = () => {
    timer ??= setTimeout(look, wait);
  };

  async function look() {
    const inUse = AppState.currentState === 'active';
    const answered = inUse && (await fetchPulseRows()) !== null;
    if (!timer) return;
    timer = undefined;
    if (answered) wait = FIRST_TRY_MS;
    else if (inUse) wait = Math.min(2 * wait, LONGEST_WAIT_MS);
    if (answered) run();
    else tryLater();
  }

  const stopHearing = onUnanswered(tryLater);
  return () => {
    stopHearing();
    clearTimeout(timer);
    timer = undefined;
  };
}
