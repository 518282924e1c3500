import { onDeparture } from './departure';
import { type CsvFile, removeSharedFiles, shareCsv, type ShareOutcome } from './share-csv';

/** One after the other; rejects at the first file that cannot be shared. */
export async function shareCsvFiles(files: readonly CsvFile[], title: string): Promise<ShareOutcome> {
  for (const { name, csv } of files) {
    if ((await shareCsv(name, csv, title)) === 'unavailable') return 'unavailable';
  }
  return 'shared';
}

onDeparture(removeSharedFiles);
