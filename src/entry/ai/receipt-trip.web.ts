import { type Outcome, succeeded } from '@/core/outcome';

// A browser keeps the page while a file is chosen, or opens it anew when memory was short.

/** Only a tap of the last seconds opens the camera or the files. After a reload nothing would open, without a word. */
export async function goForReceipt<T>(_typed: string, go: () => Promise<Outcome<T | null>>) {
  return navigator.userActivation?.isActive === false ? succeeded(null) : go();
}

export const leftPicture = (): string | null => null;
export const takeUnfinishedTrip = async (): Promise<string | null> => null;
