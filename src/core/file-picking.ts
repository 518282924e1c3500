import { File } from 'expo-file-system';
import { Platform } from 'react-native';

export type PickedFile = {
  /** In bytes. */
  readonly size: number;
  /** Rejects when the file cannot be read. */
  bytes: () => Promise<Uint8Array>;
};

/** A file of any kind; null when the person cancelled. */
export async function pickFile(): Promise<PickedFile | null> {
  const { result: file } = await File.pickFileAsync();
  if (!file || Platform.OS !== 'ios') return file;
  // What an iPhone hands over is a copy, and nobody else would soon remove what it tells of a person's money.
  const bytes = async () => {
    const read = await file.bytes();
    file.delete();
    return read;
  };
  return { size: file.size, bytes };
}
