import AsyncStorage from '@react-native-async-storage/async-storage';

const unsaved = new Map<string, string>();

/** Keeps the session on the device, or for this run where the device's storage is full or barred. */
export const sessionStore = {
  getItem: async (key: string): Promise<string | null> => unsaved.get(key) ?? AsyncStorage.getItem(key),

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
    unsaved.delete(key);
    await AsyncStorage.removeItem(key);
  },
};
