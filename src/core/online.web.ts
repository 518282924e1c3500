/** Runs when the browser tells of a network again, until the returned function is called. */
export function onOnline(run: () => void): () => void {
  addEventListener('online', run);
  return () => removeEventListener('online', run);
}
