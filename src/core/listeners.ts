/** Those who want to hear of something: `subscribe` gives what takes a listener back, `notify` calls them all. */
export function createListeners<Told extends unknown[] = []>() {
  const listeners = new Set<(...told: Told) => void>();
  return {
    subscribe: (listener: (...told: Told) => void): (() => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    notify: (...told: Told) => {
      for (const listener of listeners) listener(...told);
    },
  };
}
