import { deviceKeys } from '@/core/storage';

// A phone short of memory ends the app while the camera is open, and starts it anew when the picture is taken. The system
// hands that picture to nobody then, but it lies where the camera was told to put it.

const { receiptTrip } = deviceKeys;

/** Has what was typed outlast the app while `go` opens the camera or the library. */
export async function goForReceipt<T>(typed: string, go: () => Promise<T>): Promise<T> {
  await receiptTrip.write({ typed, since: Date.now() }).catch(() => {});
  try {
    return await go();
  } finally {
    await receiptTrip.remove().catch(() => {});
  }
}

async function pictureSince(time: number): Promise<string | null> {
  const { Directory, File, Paths } = await import('expo-file-system');
  const folder = new Directory(Paths.cache, 'ImagePicker');
  const files = folder.exists ? folder.list() : [];
  const isPicture = (file: (typeof files)[number]) =>
    file instanceof File && file.size > 0 && (file.modificationTime ?? 0) >= time;
  return files.find(isPicture)?.uri ?? null;
}

let picture: string | null = null;

/** The file of the picture that `takeUnfinishedTrip` has found. */
export const leftPicture = (): string | null => picture;

/** What was typed before the app ended on such a way; null unless there is something to go on with. */
export async function takeUnfinishedTrip(): Promise<string | null> {
  const trip = await receiptTrip.read();
  if (!trip) return null;
  await receiptTrip.remove().catch(() => {});
  picture = await pictureSince(trip.since).catch(() => null);
  return trip.typed || picture ? trip.typed : null;
}
