import { AppState } from 'react-native';

import { onOnline } from './online';
import { fetchPulseRows } from './pulse';
import { onUnanswered } from './requests';

export const FIRST_TRY_MS = 5_000;
const LONGEST_WAIT_MS = 40_000;

/**
 * Runs when the backend can be reached again, until the returned function is called. In a lift the device often stays
 * connected to a line that carries nothing, and nobody tells when it does again. So after a request without an answer a
 * small one is sent now and then, while the app is in use, until it is answered.
 */
export function onReconnected(run: () => void): () => void {
  let wait = FIRST_TRY_MS;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tryLater = () => {
    timer ??= setTimeout(look, wait);
  };
  const stopTrying = () => {
    clearTimeout(timer);
    timer = undefined;
  };

  async function look() {
    const inUse = AppState.currentState === 'active';
    const answered = inUse && (await fetchPulseRows()) !== null;
    if (!timer) return;
    if (answered) return reached();
    timer = undefined;
    if (inUse) wait = Math.min(2 * wait, LONGEST_WAIT_MS);
    tryLater();
  }

  function reached() {
    stopTrying();
    wait = FIRST_TRY_MS;
    run();
  }

  const stopHearing = onUnanswered(tryLater);
  const stopListening = onOnline(reached);
  return () => {
    stopHearing();
    stopListening();
    stopTrying();
  };
}
