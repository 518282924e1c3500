import * as SecureStore from 'expo-secure-store';

/** The system's protected storage. Both calls reject when it fails. */
export const secureStorage = {
  read: (key: string): Promise<string | null> => SecureStore.getItemAsync(key),
  remove: (key: string): Promise<void> => SecureStore.deleteItemAsync(key),
};
