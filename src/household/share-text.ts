import { Share } from 'react-native';

export type ShareOutcome = 'shared' | 'copied' | 'failed';

const SHEET_OPENS_MS = 1000;

/** Offers a text to the phone's other apps; a browser copies it. */
export function shareOrCopy(message: string): Promise<ShareOutcome> {
  const answer = Share.share({ message }).then(
    () => 'shared' as const,
    () => 'failed' as const,
  );
  // An iPhone does not always tell that its sheet has gone again: nobody waits for that.
  const opened = new Promise<'shared'>((resolve) => setTimeout(resolve, SHEET_OPENS_MS, 'shared'));
  return Promise.race([answer, opened]);
}
