import { AppState } from 'react-native';

/** Runs each time somebody comes back to the app, until the returned function is called. */
export function onReturn(run: () => void): () => void {
  const listener = AppState.addEventListener('change', (state) => {
    if (state === 'active') run();
  });
  return () => listener.remove();
}
