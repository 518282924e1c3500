import AsyncStorage from '@react-native-async-storage/async-storage';

/** What the device's storage did not take; null for what it did not let go. */
const unsaved = new Map<string, string | null>();

/** Browsers that block cookies bar their storage, too: nothing is there. A phone's that fails may hold a session. */
function isBarred(): boolean {
  if (typeof document === 'undefined') return false;
  try {
    return !window.localStorage;
  } catch {
    return true;
  }
}

/** Keeps the session on the device, or for this run where the device's storage is full or barred. */
export const sessionStore = {
  async getItem(key: string): Promise<string | null> {
    const held = unsaved.get(key);
    if (held !== undefined) return held;
    return isBarred() ? null : AsyncStorage.getItem(key);
  },

  async setItem(key: string, value: string): Promise<void> {
    try {
      await AsyncStorage.setItem(key, value);
      unsaved.delete(key);
    } catch {
      unsaved.set(key, value);
      // What is still stored is older, and may be somebody else's.
      await AsyncStorage.removeItem(key).catch(() => {});
    }
  },

  async removeItem(key: string): Promise<void> {
    unsaved.set(key, null);
    if (!isBarred()) await AsyncStorage.removeItem(key);
    unsaved.delete(key);
  },
};
