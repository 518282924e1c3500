import { Directory, File, Paths } from 'expo-file-system';
import { isAvailableAsync, shareAsync } from 'expo-sharing';

import { systemSheetGone } from './system-sheet-gone';

export type ShareOutcome = 'shared' | 'unavailable';
export type CsvFile = { name: string; csv: string };

// A folder of its own, so that shared files can be found and removed again.
const folder = () => new Directory(Paths.cache, 'shared');

export function canShareCsv(): Promise<boolean> {
  return isAvailableAsync();
}

/** Rejects when the file cannot be written or the share sheet cannot be opened. */
export async function shareCsv(name: string, csv: string, title: string): Promise<ShareOutcome> {
  if (!(await canShareCsv())) return 'unavailable';
  folder().create({ intermediates: true, idempotent: true });
  const file = new File(folder(), name);
  file.create({ overwrite: true });
  await file.write(csv);
  await shareAsync(file.uri, {
    mimeType: 'text/csv',
    UTI: 'public.comma-separated-values-text',
    dialogTitle: title,
  });
  await systemSheetGone(); // The next file has a sheet of its own.
  return 'shared';
}

/** Only phones' browsers want a tap for what was made ready after one. */
export const sharesAtTap = (): boolean => false;
export const shareAtTap = async (_files: readonly CsvFile[]): Promise<number> => 0;

/** Shared files hold a person's figures: they go at the next export and when the person leaves. */
export function removeSharedFiles(): void {
  const files = folder();
  if (files.exists) files.delete();
}
