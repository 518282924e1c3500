import { type AiTxnRow, txnRowReady } from '@/core/ai-rows';
import type { Wallet } from '@/spending/records';
import type { TxnInput } from '@/spending/txn-requests';

/** Where an entry goes whose wallet the assistant could not tell. */
export function usualWallet(writable: readonly Pick<Wallet, 'id'>[], picked: string | null): string | null {
  if (writable.some(({ id }) => id === picked)) return picked;
  return writable.length === 1 ? (writable[0]?.id ?? null) : null;
}

/** A row with what is sent to store it. */
type ReadyRow = { row: AiTxnRow; input: TxnInput };

/** The ticked rows: those that can be saved, and how many still lack something. */
export function tickedRows(rows: readonly AiTxnRow[]): { ready: ReadyRow[]; lacking: number } {
  const ticked = rows.filter(({ keep }) => keep);
  const ready = ticked.flatMap((row) => {
    const { kind, amount, wallet_id: walletId, to_wallet_id: toWalletId, category_id: categoryId } = row;
    if (!walletId || !txnRowReady(row)) return [];
    const { note, date: occurredOn } = row;
    return {
      row,
      input: { id: null, kind, walletId, toWalletId, amount, categoryId, note, tags: [], occurredOn },
    };
  });
  return { ready, lacking: ticked.length - ready.length };
}

/** Whether entries changed a card's debt in the wealth ledger. */
export function touchCards(
  entries: readonly TxnInput[],
  walletById: ReadonlyMap<string, Pick<Wallet, 'liability_id'>>,
): boolean {
  return entries.some(({ walletId, toWalletId }) =>
    [walletId, toWalletId].some((id) => id && walletById.get(id)?.liability_id),
  );
}
