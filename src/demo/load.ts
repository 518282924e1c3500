/** Has to end before `startDemo` of the app state; rejects when a browser cannot fetch it. */
export async function loadDemo(): Promise<void> {
  // A chunk of its own, so that it weighs on nobody's first load.
  await import('./provide');
}
