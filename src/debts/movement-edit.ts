import type { Asset, DebtPayment, Liability } from '@/core/records';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import type { TextKey } from '@/i18n/text';
import { isNegativeBalance } from '@/ledger/overpays';
import { ASSET_VALUE_EPS, assetValueAfter, isKnown } from '@/ledger/value-rules';

import { balanceAfterEdit } from './payments';

/** What the form of a repayment or a charge holds; amounts are canonical money texts. */
export type MovementEdit = { amount: string; interest: string; date: string; note: string };

export function movementEditOf(payment: DebtPayment, decimals: number): MovementEdit {
  const { amount, interest, date, note } = payment;
  return {
    amount: moneyInputFromNumber(amount, decimals),
    interest: interest ? moneyInputFromNumber(interest, decimals) : '',
    date,
    note: note ?? '',
  };
}

export type EditPlace = {
  decimals: number;
  isLocked: (date: string) => boolean;
  /** As stored; undefined when not known, and then not checked. */
  debt: Pick<Liability, 'current_balance' | 'revalued_at' | 'revalued_on'> | undefined;
  asset: Pick<Asset, 'current_value' | 'revalued_at' | 'revalued_on'> | undefined;
};

export type EditedField = 'amount' | 'interest' | 'date';
type Figures = Pick<DebtPayment, 'amount' | 'interest' | 'date'>;

const refused = (field: EditedField, problem: TextKey) => ({ figures: null, field, problem }) as const;

/** The edited figures, or the text that says why they cannot be. */
export function editedFigures(
  payment: DebtPayment,
  edit: MovementEdit,
  { decimals, isLocked, debt, asset }: EditPlace,
): { figures: Figures; problem: null } | { figures: null; problem: TextKey; field: EditedField } {
  const repaid = payment.direction === 'Payment';
  const before = movementEditOf(payment, decimals);
  // An amount that nobody touched stays as it is stored, also where a field shows fewer decimals.
  const amount = edit.amount === before.amount ? payment.amount : moneyInputToNumber(edit.amount);
  const interest =
    edit.interest === before.interest ? (payment.interest ?? 0) : moneyInputToNumber(edit.interest);
  const figures = { amount, interest: repaid ? interest : 0, date: edit.date };

  if (amount === 0) return refused('amount', 'liabilityDetail.invalidAmount');
  if (figures.interest > amount) return refused('interest', 'liabilityDetail.interestTooBig');
  if (edit.date !== payment.date && isLocked(edit.date)) return refused('date', 'ledgerLock.addBlocked');
  const after = { ...payment, ...figures };
  if (debt && isNegativeBalance(balanceAfterEdit(debt, payment, after)))
    return refused('amount', repaid ? 'liabilityDetail.editOverpay' : 'liabilityDetail.editChargeBelowPaid');
  // A repayment took its money out of the asset, a loan put it in.
  const effectOf = (entry: DebtPayment) =>
    asset && isKnown(entry, asset) ? 0 : (repaid ? -1 : 1) * entry.amount;
  if (
    asset &&
    payment.cashflow_id &&
    assetValueAfter(asset.current_value, effectOf(payment), effectOf(after)) < -ASSET_VALUE_EPS
  )
    return refused('amount', 'cashflowSheet.overdraw');
  return { figures, problem: null };
}
