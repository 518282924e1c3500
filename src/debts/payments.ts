import { exact } from '@/core/exact';
import { balanceEffect } from '@/core/pending';
import type { Cashflow, DebtPayment, Liability } from '@/core/records';
import { interestValid, overpaidBy, type Overpaid } from '@/core/repayments';
import { wholePercentOf } from '@/core/shares';
import { moneyInputToNumber } from '@/core/typed-numbers';
import type { Translate } from '@/i18n/text';
import { type LedgerRights, isLeftToManagers } from '@/ledger/entry-rights';
import { isKnown, overdrawsAsset, type Said } from '@/ledger/value-rules';

import type { DebtPaymentDetail } from './debt-requests';

// What payments and charges may be, and what they do to the balance owed.

const SETTLED_EPS = 0.005;

type Recorded = Pick<DebtPayment, 'direction' | 'amount' | 'interest' | 'created_at' | 'date'> &
  Partial<Pick<DebtPayment, 'happened'>>;
type Owed = Pick<Liability, 'current_balance' | 'revalued_at' | 'revalued_on'>;

/** What a movement does to a balance that somebody may have said since: then it is in it, and leaves it alone. */
const effectOn = (debt: Owed, movement: Recorded, before = movement) =>
  isKnown(before, debt, movement.date) ? 0 : balanceEffect(movement);

export function balanceAfterEdit(debt: Owed, before: Recorded, after: Recorded): number {
  return exact(debt.current_balance - effectOn(debt, before) + effectOn(debt, after, before));
}

export function balanceAfterDelete(debt: Owed, movement: Recorded): number {
  return exact(debt.current_balance - effectOn(debt, movement));
}

/** Asks whether a movement goes, and says what becomes of the balance and of the asset whose money took part. */
export function removalQuestion(
  t: Translate,
  movement: Pick<DebtPayment, 'created_at' | 'date'>,
  debt: Said | undefined,
  asset: Said | undefined,
): string {
  const staysOwed = debt !== undefined && isKnown(movement, debt);
  if (!asset || !isKnown(movement, asset))
    return t(staysOwed ? 'liabilityDetail.deletePayKnownMsg' : 'liabilityDetail.deletePayMsg');
  const extra = t(staysOwed ? 'txn.extraDebtKnown' : 'txn.extraDebt') + t('txn.extraAssetKnown');
  return t('txn.deleteBase', { extra });
}

type Entry = Pick<
  DebtPaymentDetail,
  'created_by' | 'created_at' | 'typed_at' | 'date' | 'liability_id' | 'origin'
>;

/** What the person may do with a movement. In closed books, or on a closed debt, it can be opened for its note alone. */
export function movementRights(entry: Entry, household: LedgerRights): { edit: boolean; remove: boolean } {
  const { canEditEntry, isLocked, liabilities } = household;
  // What was recorded in the spending space is changed there.
  const edit = !entry.origin && canEditEntry(entry);
  const debt = liabilities.find(({ id }) => id === entry.liability_id);
  return {
    edit,
    remove:
      (edit || isLeftToManagers(entry, entry.origin, household)) &&
      !isLocked(entry.date) &&
      debt?.status !== 'Closed',
  };
}

export function isOwed({ status, current_balance }: Pick<Liability, 'status' | 'current_balance'>): boolean {
  return status === 'Active' && current_balance > 0;
}

/** How much of a loan is paid off, in whole percent; null where nobody said what was borrowed. */
export function paidPercentOf({
  original_amount: borrowed,
  current_balance: owed,
}: Pick<Liability, 'original_amount' | 'current_balance'>): number | null {
  return borrowed && borrowed > 0 ? wholePercentOf(Math.max(0, borrowed - owed) / borrowed) : null;
}

/** Movements still to come may raise a settled debt again, so both balances count. */
export function canCloseLiability(storedBalance: number, liveBalance: number): boolean {
  return Math.abs(storedBalance) <= SETTLED_EPS && Math.abs(liveBalance) <= SETTLED_EPS;
}

export type DebtError =
  'noPayAsset' | 'invalidAmount' | 'interestTooBig' | Overpaid | 'overdraw' | 'noBorrowAsset';

type Checked<T> = { ok: true; value: T } | { ok: false; error: DebtError };

const refused = (error: DebtError) => ({ ok: false, error }) as const;

export type PaymentForm = {
  /** Canonical money texts; an empty interest is none. */
  amountDigits: string;
  interestDigits: string;
  /** "cash": from outside the ledger. */
  source: 'asset' | 'cash';
  assetId: string | null;
  storedBalance: number;
  /** Without what is scheduled. */
  liveBalance: number;
  /** Null: not checked. */
  assetValue: number | null;
};

export function validatePayment(
  form: PaymentForm,
): Checked<{ amount: number; interest: number; assetId: string | null }> {
  const { source, storedBalance, liveBalance, assetValue } = form;
  const amount = moneyInputToNumber(form.amountDigits);
  const interest = moneyInputToNumber(form.interestDigits);
  const assetId = source === 'asset' ? form.assetId : null;
  if (source === 'asset' && !assetId) return refused('noPayAsset');
  if (amount === 0) return refused('invalidAmount');
  if (!interestValid(amount, interest)) return refused('interestTooBig');
  const overpaid = overpaidBy(amount - interest, { stored: storedBalance, live: liveBalance });
  if (overpaid) return refused(overpaid);
  // The interest leaves the asset too.
  if (assetId && assetValue !== null && overdrawsAsset(assetValue, amount)) return refused('overdraw');
  return { ok: true, value: { amount, interest, assetId } };
}

export type ChargeType = 'interest' | 'card' | 'borrow';

export function validateCharge(form: {
  amountDigits: string;
  type: ChargeType;
  assetId: string | null;
}): Checked<{ amount: number; assetId: string | null; borrowed: boolean }> {
  const amount = moneyInputToNumber(form.amountDigits);
  if (amount === 0) return refused('invalidAmount');
  // Interest is not lent, and what was spent arrives nowhere.
  const assetId = form.type === 'borrow' ? form.assetId : null;
  if (form.type === 'borrow' && !assetId) return refused('noBorrowAsset');
  return { ok: true, value: { amount, assetId, borrowed: form.type !== 'interest' } };
}

/** The movements of a debt as rows of the wealth history list. */
export function debtPaymentsToCashflows(rows: readonly DebtPayment[], liabilityId: string): Cashflow[] {
  return rows.map((row) => ({
    id: row.id,
    asset_id: row.asset_id ?? '',
    type: row.direction === 'Charge' ? 'In' : 'Out',
    kind: 'DebtPayment',
    amount: row.amount,
    foreign_amount: null,
    date: row.date,
    happened: row.happened,
    note: row.note,
    contributor_id: row.contributor_id,
    liability_id: liabilityId,
    transfer_group_id: null,
    value_before: null,
    principal_before: null,
    cost_basis_delta: null,
    realized_pnl: null,
    is_opening: false,
    created_at: row.created_at,
    created_by: row.created_by,
    updated_by: row.updated_by,
  }));
}
