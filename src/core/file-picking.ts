import { File } from 'expo-file-system';

export type PickedFile = {
  /** In bytes. */
  readonly size: number;
  /** Rejects when the file cannot be read. */
  bytes: () => Promise<Uint8Array>;
};

/** A file of any kind; null when the person cancelled. */
export async function pickFile(): Promise<PickedFile | null> {
  return (await File.pickFileAsync()).result;
}
