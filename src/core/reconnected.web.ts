export function onReconnected(run: () => void): () => void {
  addEventListener('online', run);
  return () => removeEventListener('online', run);
}
