import type { ShareOutcome } from './share-csv';

/** Browsers drop downloads that start at the same moment. */
const pauseMs = 500;

export function canShareCsv(): Promise<boolean> {
  return Promise.resolve(true);
}

/** A browser hands the file out as a download. */
export async function shareCsv(name: string, csv: string): Promise<ShareOutcome> {
  const address = URL.createObjectURL(new Blob([csv], { type: 'text/csv;charset=utf-8' }));
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
  await new Promise((resolve) => setTimeout(resolve, pauseMs));
  URL.revokeObjectURL(address);
  return 'shared';
}

/** Nothing stays behind in a browser. */
export function removeSharedFiles(): void {}
