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

async function storedItem(key: string): Promise<string | null> {
  return isBarred() ? null : ((await AsyncStorage.getItem(key))?.trimEnd() ?? null);
}

/** A renewed session may be a few letters longer. With room to spare it fits into a storage that is full by then. */
const withRoom = (value: string) => value.padEnd(Math.ceil(value.length / 1024) * 1024);

/** Keeps the session on the device, or for this run where the device's storage is full or barred. */
export const sessionStore = {
  async getItem(key: string): Promise<string | null> {
    const held = unsaved.get(key);
    if (held !== undefined) return held;
    return storedItem(key);
  },

  async setItem(key: string, value: string): Promise<void> {
    try {
      await AsyncStorage.setItem(key, withRoom(value));
      unsaved.delete(key);
    } catch {
      unsaved.set(key, value);
      // What is still stored is older, and may be somebody else's.
      await AsyncStorage.removeItem(key).catch(() => {});
    }
  },

  /**
   * What a window tells of the session, null for its end. Unless the browser's storage has it, this window holds it as
   * well: or it would go on without one, or with that of whoever was here before.
   */
  async follow(key: string, value: string | null): Promise<void> {
    const held = unsaved.get(key);
    if (held === value) return;
    if (value === null) return void unsaved.delete(key);
    // At once: whoever heard of it with this window asks for data now.
    unsaved.set(key, value);
    const stored = await storedItem(key);
    if (stored !== null && unsaved.get(key) === value) unsaved.delete(key);
  },

  async removeItem(key: string): Promise<void> {
    unsaved.set(key, null);
    if (!isBarred()) await AsyncStorage.removeItem(key);
    unsaved.delete(key);
  },
};
