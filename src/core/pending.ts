import { exact } from './exact';
import type { Asset, Cashflow, DebtPayment, Liability } from './records';

type Sums = Readonly<Record<string, number>>;

/** What entries that lie ahead have already changed in the stored figures, by asset or debt id. */
export type PendingAdjustments = {
  value: Sums;
  principal: Sums;
  /** Of assets held in another currency. */
  quantity: Sums;
  balance: Sums;
  /** Of the balance what is newly borrowed: the original amount has that, too. */
  borrowed: Sums;
  any: boolean;
};

export type PendingCashflow = Pick<Cashflow, 'asset_id' | 'type' | 'amount' | 'cost_basis_delta'> &
  Partial<Pick<Cashflow, 'foreign_amount' | 'raised'>>;
export type PendingDebtPayment = Pick<DebtPayment, 'liability_id' | 'amount' | 'interest' | 'direction'> &
  Partial<Pick<DebtPayment, 'borrowed'>>;

export const EMPTY_PENDING: PendingAdjustments = {
  value: {},
  principal: {},
  quantity: {},
  balance: {},
  borrowed: {},
  any: false,
};

/** Quantities have up to eight decimals. */
const withoutNoise = (quantity: number) => Number(quantity.toFixed(8));

/** What an entry does to the value of its asset. */
export function assetEffect({
  type,
  amount,
  raised = 0,
}: Pick<Cashflow, 'type' | 'amount' | 'raised'>): number {
  return type === 'In' ? amount : raised - amount;
}

/** What a payment or a charge does to the balance owed: interest pays nothing off. */
export function balanceEffect({
  direction,
  amount,
  interest,
}: Pick<DebtPayment, 'direction' | 'amount' | 'interest'>): number {
  return direction === 'Charge' ? amount : (interest ?? 0) - amount;
}

function add(sums: Record<string, number>, id: string, amount: number) {
  sums[id] = exact((sums[id] ?? 0) + amount);
}

export function pendingAdjust(
  cashflows: readonly PendingCashflow[],
  debtPayments: readonly PendingDebtPayment[] = [],
): PendingAdjustments {
  const value: Record<string, number> = {};
  const principal: Record<string, number> = {};
  const quantity: Record<string, number> = {};
  const balance: Record<string, number> = {};
  const borrowed: Record<string, number> = {};
  for (const flow of cashflows) {
    const { asset_id, type, cost_basis_delta, foreign_amount } = flow;
    add(value, asset_id, assetEffect(flow));
    add(principal, asset_id, cost_basis_delta ?? 0);
    const moved = foreign_amount ?? 0;
    quantity[asset_id] = (quantity[asset_id] ?? 0) + (type === 'In' ? moved : -moved);
  }
  for (const movement of debtPayments) {
    add(balance, movement.liability_id, balanceEffect(movement));
    if (movement.borrowed) add(borrowed, movement.liability_id, movement.amount);
  }
  return { value, principal, quantity, balance, borrowed, any: cashflows.length + debtPayments.length > 0 };
}

/** The assets as they stand today, without the entries still to come. */
export function applyPendingToAssets(
  assets: readonly Asset[],
  pending: PendingAdjustments,
): readonly Asset[] {
  if (!pending.any) return assets;
  return assets.map((asset) => {
    const valueChange = pending.value[asset.id] ?? 0;
    const principalChange = pending.principal[asset.id] ?? 0;
    const quantityChange = withoutNoise(pending.quantity[asset.id] ?? 0);
    if (valueChange === 0 && principalChange === 0 && quantityChange === 0) return asset;
    const current_value = exact(asset.current_value - valueChange);
    const principal = exact(asset.principal - principalChange);
    const quantity = asset.foreign_amount;
    return {
      ...asset,
      current_value,
      principal,
      value_adjustment: exact(current_value - principal),
      foreign_amount: quantity === null ? null : withoutNoise(quantity - quantityChange),
    };
  });
}

export function applyPendingToLiabilities(
  liabilities: readonly Liability[],
  pending: PendingAdjustments,
): readonly Liability[] {
  if (!pending.any) return liabilities;
  return liabilities.map((liability) => {
    const change = pending.balance[liability.id] ?? 0;
    const lent = pending.borrowed[liability.id] ?? 0;
    if (change === 0 && lent === 0) return liability;
    const { current_balance, original_amount: original } = liability;
    return {
      ...liability,
      current_balance: exact(current_balance - change),
      original_amount: original && exact(original - lent),
    };
  });
}
