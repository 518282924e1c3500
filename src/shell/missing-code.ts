/** An installed app has all its code; in a browser a lost connection only keeps a piece of a screen waiting. */
export const patiently = <T>(load: () => Promise<T>, _onOffline?: () => void) => load;
