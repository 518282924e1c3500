import { failed, type Outcome, succeeded } from '@/core/outcome';

import { entriesIn, type LedgerRead, type LedgerVersion } from './ledger-answer';

/** What a device tells the server of itself, so that an answer holds only what is new to it. */
export type Device = { today: string } & Partial<LedgerVersion>;

/** A write as the ledger sees it that screens show. */
export type OwnWrite = {
  /** Undefined while the ledger holds nothing that an answer could bring up to date. */
  device: Device | undefined;
  /** Shows what the answer says; when it says nothing, what the write changed is read. */
  follow: (read: LedgerRead | null) => Promise<void>;
};

let begin: (() => OwnWrite) | undefined;

/** Has a ledger follow the writes of entries until the returned function is called. */
export function followOwnWrites(ledger: () => OwnWrite): () => void {
  begin = ledger;
  return () => {
    if (begin === ledger) begin = undefined;
  };
}

/** Sends a write of an entry. Once its promise settles, the screens show what it did. */
export async function writeEntry(
  send: (device: Device | undefined) => Promise<Outcome<unknown>>,
): Promise<Outcome> {
  const write = begin?.();
  const { data, error } = await send(write?.device);
  if (error) {
    // What changed on another device shows before the person hears of it, and the next try builds on that.
    if (error.hint === 'entry_changed' || error.hint === 'payment_recorded') await write?.follow(null);
    return failed(error);
  }
  await write?.follow(entriesIn(data));
  return succeeded();
}
