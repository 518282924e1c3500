import type { AssetCategory, DebtDirection, Level } from '@/core/records';
import { type Overpaid, overpaidBy } from '@/core/repayments';
import { parseDecimalOrZero } from '@/core/typed-numbers';

import type { TxnKind } from './records';

// How an entry is tied to the wealth ledger. The server makes the entry on the other side.

/** What the entry form holds for money that goes into an asset. */
export type InvestChoice =
  | { mode: 'none' }
  /** `foreign`: how much of its currency the money bought, once somebody has typed that. */
  | { mode: 'existing'; assetId: string; foreign?: string }
  /** `shared`: the whole household owns the asset, whatever `ownerIds` lists. */
  | { mode: 'new'; name: string; category: AssetCategory; shared: boolean; ownerIds: readonly string[] };

export const INVEST_NONE: InvestChoice = { mode: 'none' };

type NewAsset = { name: string; category: AssetCategory; liquidity: Level; owner_ids: string[] };

/** What a save does to the tie; without it the tie stays as it is. */
export type InvestLink =
  { link: true; assetId: string; foreign?: number } | { link: true; newAsset: NewAsset } | { link: false };

export function newAssetIncomplete(choice: InvestChoice): boolean {
  return choice.mode === 'new' && (!choice.name.trim() || (!choice.shared && choice.ownerIds.length === 0));
}

export function investLinkFor(entry: {
  isInvest: boolean;
  choice: InvestChoice;
  linkedAssetId: string | null | undefined;
  liquidityOf: (category: AssetCategory) => Level;
}): InvestLink | undefined {
  const { isInvest, choice, linkedAssetId, liquidityOf } = entry;
  if (!isInvest) return undefined;
  if (choice.mode === 'existing') {
    const { assetId, foreign } = choice;
    return { link: true, assetId, foreign: foreign === undefined ? foreign : parseDecimalOrZero(foreign) };
  }
  if (choice.mode === 'none') return linkedAssetId ? { link: false } : undefined;
  const { name, category, shared, ownerIds } = choice;
  return {
    link: true,
    newAsset: {
      name: name.trim(),
      category,
      liquidity: liquidityOf(category),
      owner_ids: shared ? [] : [...ownerIds],
    },
  };
}

export type InvestArguments = {
  p_link_asset?: boolean;
  p_asset_id?: string;
  p_new_asset?: NewAsset;
  p_foreign_amount?: number;
};

export function investRpcArgs(link: InvestLink | undefined): InvestArguments {
  if (!link) return {};
  if ('assetId' in link)
    return { p_link_asset: true, p_asset_id: link.assetId, p_foreign_amount: link.foreign };
  if ('newAsset' in link) return { p_link_asset: true, p_new_asset: link.newAsset };
  return { p_link_asset: false };
}

/** A charge makes the debt larger. */
export type DebtRoute =
  | { kind: 'none' }
  /** The debt of a card that a wallet is linked to; the server books it by itself. */
  | { kind: 'card'; dir: DebtDirection; liabilityId: string }
  /** A loan that the person picks, or none. */
  | { kind: 'loan'; dir: DebtDirection }
  | { kind: 'blocked'; reason: 'card_to_card' };

/** The database decides by the same rules, in `private.entry_debt` of entries.sql. */
export function debtRouteOf(entry: {
  kind: TxnKind;
  systemKey: string | null | undefined;
  /** The debts that the entry's wallet and a transfer's other wallet are linked to. */
  walletLiability: string | null | undefined;
  toWalletLiability: string | null | undefined;
}): DebtRoute {
  const { kind, systemKey, walletLiability: from, toWalletLiability: to } = entry;
  if (kind === 'transfer') {
    if (from && to) return { kind: 'blocked', reason: 'card_to_card' };
    if (to) return { kind: 'card', dir: 'Payment', liabilityId: to };
    return from ? { kind: 'card', dir: 'Charge', liabilityId: from } : { kind: 'none' };
  }
  if (from) return { kind: 'card', dir: kind === 'expense' ? 'Charge' : 'Payment', liabilityId: from };
  if (kind === 'expense' && systemKey === 'debt_repay') return { kind: 'loan', dir: 'Payment' };
  if (kind === 'income' && systemKey === 'borrow') return { kind: 'loan', dir: 'Charge' };
  return { kind: 'none' };
}

export type DebtArguments = { p_debt_link?: boolean; p_debt_liability?: string; p_debt_interest?: number };

export function debtRpcArgs(entry: {
  route: DebtRoute;
  /** The loan picked. */
  chosen: string | null | undefined;
  interest: number;
  /** The entry was tied to a loan before. */
  wasLinked: boolean;
}): DebtArguments {
  const { route, chosen, interest, wasLinked } = entry;
  if (route.kind !== 'loan') return {};
  if (!chosen) return wasLinked ? { p_debt_link: false } : {};
  return {
    p_debt_link: true,
    p_debt_liability: chosen,
    p_debt_interest: route.dir === 'Payment' ? Math.max(0, interest) : 0,
  };
}

/** Why a payment would bring the loan below zero; null when it does not. */
export function debtOverpays(payment: {
  amount: number;
  interest: number;
  storedBalance: number;
  /** Without what is scheduled. */
  liveBalance: number;
  /** What this entry has already paid off the same loan, when it is edited. */
  oldPrincipal?: number;
}): Overpaid | null {
  const { amount, interest, storedBalance, liveBalance, oldPrincipal = 0 } = payment;
  return overpaidBy(amount - interest - oldPrincipal, { stored: storedBalance, live: liveBalance });
}
