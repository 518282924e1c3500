import { deviceKeys } from '@/core/storage';
import type { TxnKind } from '@/spending/records';
import { debtRouteOf } from '@/spending/txn-links';

/** How an amount gets into the entry sheet. */
export type EntryMode = 'keypad' | 'sentence' | 'photo';
/** The two that the sheet opens with again. */
export type KeptMode = Exclude<EntryMode, 'photo'>;

/** By user id: the sheet opens without waiting for the device's storage. */
const modes = new Map<string, KeptMode>();

export function peekEntryMode(userId: string): KeptMode | null {
  return modes.get(userId) ?? null;
}

export async function loadEntryMode(userId: string): Promise<KeptMode> {
  const stored = modes.get(userId) ?? (await deviceKeys.entryMode(userId).read());
  // What was chosen meanwhile is newer.
  const mode = modes.get(userId) ?? stored;
  modes.set(userId, mode);
  return mode;
}

export async function saveEntryMode(userId: string, mode: KeptMode): Promise<void> {
  modes.set(userId, mode);
  await deviceKeys
    .entryMode(userId)
    .write(mode)
    .catch(() => {});
}

export function startMode(start: {
  asked: EntryMode | null | undefined;
  remembered: EntryMode;
  aiOn: boolean;
}): EntryMode {
  const { asked, remembered, aiOn } = start;
  return !asked || (asked === 'photo' && !aiOn) ? remembered : asked;
}

/** Whether a sentence says enough to be saved at once; money for assets and loans needs a look at the details. */
export function quickReady(entry: {
  amount: number | null;
  max: number;
  kind: TxnKind;
  walletId: string | null;
  toWalletId: string | null;
  categoryId: string | null;
  systemKey: string | null | undefined;
  walletLiability: string | null | undefined;
  toWalletLiability: string | null | undefined;
}): boolean {
  const { amount, max, kind, walletId, toWalletId, categoryId, systemKey } = entry;
  const transfer = kind === 'transfer';
  if (amount === null || !(amount > 0) || amount > max || !walletId) return false;
  if (transfer ? !toWalletId || toWalletId === walletId : !categoryId) return false;
  if (kind === 'expense' && systemKey === 'invest') return false;
  const route = debtRouteOf(entry);
  return route.kind === 'none' || route.kind === 'card';
}
