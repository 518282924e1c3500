import type { Cashflow, CashflowKind } from '@/core/records';
import { interestValid, overpaidBy } from '@/core/repayments';
import { moneyInputToNumber, parseDecimalInput } from '@/core/typed-numbers';
import type { TextKey } from '@/i18n/text';
import { overdrawsAsset } from '@/ledger/value-rules';

// What saving the cash-flow sheet does: one operation of the backend, or none and a reason.

export type TxnType = 'In' | 'Out' | 'Transfer' | 'DebtPayment';

/** The sheet's fields. Amounts are canonical money texts. */
export type TxnForm = {
  type: TxnType;
  amount: string;
  /** Where the money comes from, or goes to for "In". */
  assetId: string | null;
  destId: string | null;
  liabilityId: string | null;
  /** A repayment with money from outside the ledger. */
  payExternal: boolean;
  /** Empty means none. */
  interest: string;
  date: string;
  note: string;
  /** As typed, with "." or ",". */
  foreignAmt: string;
  /** What left the source of a transfer between two foreign currencies; 0 when not given. */
  foreignSent: number;
  /** What the asset was worth right before the sale; empty when not given. */
  valueBefore: string;
  isForeignAsset: boolean;
  isCrossCcyTransfer: boolean;
  contributorId: string | null;
  debtContributorId: string | null;
  /** Stored figures: they contain the entries still to come. */
  sourceValue: number | null;
  debtBalance: number | null;
  /** Without them. */
  liveDebtBalance: number | null;
  /** The spending wallet that money taken out goes into. */
  walletId: string | null;
};

/** What a plain entry is inserted with. */
type CashflowRow = Pick<
  Cashflow,
  | 'asset_id'
  | 'type'
  | 'kind'
  | 'amount'
  | 'foreign_amount'
  | 'contributor_id'
  | 'date'
  | 'note'
  | 'value_before'
>;

type Always = { p_amount: number; p_date: string; p_note: string | null; p_contributor: string | null };

export type TxnPlan =
  | { op: 'insertCashflow'; row: CashflowRow }
  | {
      op: 'rpcWithdrawToWallet';
      args: Always & {
        p_asset_id: string;
        p_foreign_amount: number | null;
        p_value_before: number | null;
        p_wallet_id: string;
      };
    }
  | {
      op: 'rpcCreateTransfer';
      args: Always & {
        p_from: string;
        p_to: string;
        p_foreign_amount: number | null;
        p_foreign_out?: number;
        p_value_before?: number;
      };
    }
  | {
      op: 'rpcPayDebt';
      /** Without an asset the money comes from outside the ledger. */
      args: Always & { p_asset?: string; p_liability: string; p_interest: number };
    };

export const TXN_ERROR_KEY = {
  noAsset: 'cashflowSheet.noAsset',
  noAmount: 'liabilityDetail.invalidAmount',
  noDest: 'cashflowSheet.noDest',
  noDebt: 'cashflowSheet.noDebt',
  interestTooBig: 'liabilityDetail.interestTooBig',
  overdraw: 'cashflowSheet.overdraw',
  overpay: 'liabilityDetail.overpay',
  overpayScheduled: 'liabilityForm.balanceBelowPending',
} as const satisfies Record<string, TextKey>;

export type TxnError = keyof typeof TXN_ERROR_KEY;
type TxnPlanResult = { ok: true; plan: TxnPlan } | { ok: false; error: TxnError };

export function txnKind(type: TxnType): CashflowKind {
  return type === 'Transfer' || type === 'DebtPayment' ? type : 'Normal';
}

/** The value that money taken out is measured against; a sale may state what the asset was really worth. */
export function drawBaseValue({
  type,
  valueBefore,
  sourceValue,
}: Pick<TxnForm, 'type' | 'valueBefore' | 'sourceValue'>): number | null {
  return (type === 'Out' && moneyInputToNumber(valueBefore)) || sourceValue;
}

const refused = (error: TxnError): TxnPlanResult => ({ ok: false, error });
const planned = (plan: TxnPlan): TxnPlanResult => ({ ok: true, plan });

function repayment(form: TxnForm, always: Always, assetId?: string): TxnPlanResult {
  const { liabilityId, debtBalance: stored, liveDebtBalance, debtContributorId } = form;
  if (!liabilityId) return refused('noDebt');
  const interest = moneyInputToNumber(form.interest);
  if (!interestValid(always.p_amount, interest)) return refused('interestTooBig');
  const live = liveDebtBalance ?? stored;
  const overpaid =
    stored !== null && live !== null && overpaidBy(always.p_amount - interest, { stored, live });
  if (overpaid) return refused(overpaid);
  return planned({
    op: 'rpcPayDebt',
    args: {
      ...always,
      ...(assetId && { p_asset: assetId }),
      p_liability: liabilityId,
      p_interest: interest,
      p_contributor: debtContributorId,
    },
  });
}

export function buildTxnPlan(form: TxnForm): TxnPlanResult {
  const { type, assetId, destId, walletId, contributorId, date } = form;
  const amount = moneyInputToNumber(form.amount);
  const note = form.note.trim() || null;
  const always: Always = { p_amount: amount, p_date: date, p_note: note, p_contributor: contributorId };

  if (type === 'DebtPayment' && form.payExternal)
    return amount === 0 ? refused('noAmount') : repayment(form, always);
  if (!assetId) return refused('noAsset');
  if (amount === 0) return refused('noAmount');
  const base = drawBaseValue(form);
  if (type !== 'In' && base !== null && overdrawsAsset(base, amount)) return refused('overdraw');
  if (type === 'DebtPayment') return repayment(form, always, assetId);

  const foreignAmount = parseDecimalInput(form.foreignAmt) || null;
  if (type === 'Transfer') {
    if (!destId) return refused('noDest');
    const p_foreign_amount = form.isCrossCcyTransfer ? foreignAmount : null;
    const sent = form.foreignSent > 0 && { p_foreign_out: form.foreignSent };
    return planned({
      op: 'rpcCreateTransfer',
      args: { ...always, p_from: assetId, p_to: destId, p_foreign_amount, ...sent },
    });
  }

  const assetAmount = form.isForeignAsset ? foreignAmount : null;
  const valueBefore = type === 'Out' ? moneyInputToNumber(form.valueBefore) || null : null;
  if (type === 'Out' && walletId)
    return planned({
      op: 'rpcWithdrawToWallet',
      args: {
        ...always,
        p_asset_id: assetId,
        p_foreign_amount: assetAmount,
        p_value_before: valueBefore,
        p_wallet_id: walletId,
      },
    });
  return planned({
    op: 'insertCashflow',
    row: {
      asset_id: assetId,
      type,
      kind: txnKind(type),
      amount,
      foreign_amount: assetAmount,
      contributor_id: contributorId,
      date,
      note,
      value_before: valueBefore,
    },
  });
}
