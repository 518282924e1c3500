/** Runs when the device is connected again; phones tell only browsers. The returned function takes it back. */
export function onReconnected(_run: () => void): () => void {
  return () => {};
}
