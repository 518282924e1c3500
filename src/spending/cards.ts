import { exact } from '@/core/exact';
import type { Liability } from '@/core/records';
import { foldForSearch } from '@/core/search';
import { roundedShares } from '@/core/shares';
import type { TextKey } from '@/i18n/text';

import { nameKey } from './name-key';
import type { Category, Txn, Wallet } from './records';

// A card wallet keeps its debt as a negative balance.

export function cardOpeningFromDebt(debt: number): number {
  return debt > 0 ? -debt : 0;
}

export function cardDebtFromOpening(balance: number): number {
  return balance < 0 ? -balance : 0;
}

const PAY_LATER = [
  ...['trả sau', 'paylater', 'pay later', 'pay in 3', 'klarna', 'clearpay', 'afterpay'],
  ...['花呗', '白条', '后付', '月付', '後付', '後払い', 'あと払い', '후불'],
].map(foldForSearch);

/** What is spent from a wallet of such a name is owed, like on a credit card, though many take it for an e-wallet. */
export function isPayLater(walletName: string): boolean {
  const name = foldForSearch(walletName);
  return PAY_LATER.some((called) => name.includes(called));
}

export type CardSummary = {
  debt: number;
  /** These three are null for a card without a limit. */
  limit: number | null;
  available: number | null;
  /** Whole percent of the limit. */
  usedPct: number | null;
};

export function cardSummary(balance: number, limit?: number | null): CardSummary {
  const debt = Number.isFinite(balance) ? cardDebtFromOpening(balance) : 0;
  if (!limit || !Number.isFinite(limit) || limit < 0)
    return { debt, limit: null, available: null, usedPct: null };
  const available = Math.max(0, exact(limit - debt));
  const usedPct = debt >= limit ? 100 : (roundedShares([debt, available])[0] ?? 0);
  return { debt, limit, available, usedPct };
}

/** A card debt is that of a member's wallet with its name, unless it is somebody else's. */
export function isDebtOfWallet(
  debt: Pick<Liability, 'name' | 'owner_id'>,
  walletName: string,
  member: string | undefined,
): boolean {
  return nameKey(debt.name) === nameKey(walletName) && (debt.owner_id === null || debt.owner_id === member);
}

/** How a debt is paid from one of the person's wallets. Nobody transfers money to a card that another's wallet shows. */
export function walletPaymentHint(
  { id, category }: Pick<Liability, 'id' | 'category'>,
  ownWallets: readonly Pick<Wallet, 'liability_id'>[],
): TextKey {
  if (category !== 'CreditCard') return 'liabilityDetail.payWalletHint';
  const isOwn = ownWallets.some(({ liability_id }) => liability_id === id);
  return isOwn ? 'flow.debtLink.cardViaTransfer' : 'liabilityDetail.payOthersCardHint';
}

/** The person's cards that are paid by a transfer to their wallet. */
export function payableCardWallets(
  wallets: readonly Wallet[],
  me: string,
  except: string | null | undefined,
): Wallet[] {
  return wallets.filter(
    (wallet) =>
      wallet.kind === 'credit_card' && wallet.owner_id === me && wallet.id !== except && !wallet.archived_at,
  );
}

/** System keys of the categories that the server gives to what was recorded on a card's debt; nobody picks them. */
const CARD_SYSTEM_KEYS = ['card_payment', 'card_charge'] as const;

export function isCardSystemKey(key: string | null | undefined): boolean {
  return CARD_SYSTEM_KEYS.some((cardKey) => cardKey === key);
}

/** Recorded on a card's debt in the wealth ledger. */
export function isWealthCardEntry(
  txn: Pick<Txn, 'debt_payment_id' | 'category_id'>,
  categories: readonly Category[],
): boolean {
  if (!txn.debt_payment_id) return false;
  return isCardSystemKey(categories.find(({ id }) => id === txn.category_id)?.system_key);
}

/** Money taken out of an asset of the wealth ledger. */
export function isWealthWithdrawal(txn: Pick<Txn, 'kind' | 'asset_cashflow_id'>): boolean {
  return txn.kind === 'income' && txn.asset_cashflow_id !== null;
}
