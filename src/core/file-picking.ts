import { File } from 'expo-file-system';
import { Platform } from 'react-native';

export type PickedFile = {
  /** In bytes. */
  readonly size: number;
  /** Rejects when the file cannot be read. */
  bytes: () => Promise<Uint8Array>;
  /** Once nobody needs it any more, read or not. */
  release: () => void;
};

/** A file of any kind; null when the person cancelled. */
export async function pickFile(): Promise<PickedFile | null> {
  const { result: file } = await File.pickFileAsync();
  if (!file) return null;
  return {
    size: file.size,
    bytes: () => file.bytes(),
    release() {
      // What an iPhone hands over is a copy, and nobody else would soon remove what it tells of a person's money.
      if (Platform.OS === 'ios' && file.exists) file.delete();
    },
  };
}
