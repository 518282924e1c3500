import type { AppValue } from '@/core/app-value';
import { currencyMeta } from '@/core/currencies';
import { LARGEST_AMOUNT } from '@/core/exact';
import { fxAutofillStep, fxBaseAmount } from '@/core/exchange-rate';
import { type Asset, type FamilyMember, isActive, type Liability } from '@/core/records';
import { today } from '@/core/today';
import { moneyInputFromNumber, moneyInputToNumber, parseDecimalOrZero } from '@/core/typed-numbers';
import type { TextKey } from '@/i18n/text';
import { usualAsset } from '@/ledger/usual-asset';
import { overdrawsAsset } from '@/ledger/value-rules';
import { evalAmount } from '@/ui/amount-expression';
import { amountFits, amountWarning } from '@/ui/amount-limits';

import type { NewAssetValue } from './asset-fields';
import { ownersIn } from './asset-form';
import {
  buildTxnPlan,
  drawBaseValue,
  TXN_ERROR_KEY,
  type TxnError,
  type TxnPlan,
  type TxnType,
} from './txn-plan';

// What the cash-flow sheet holds, what it shows of it and what it sends. Pickers list the figures of today; every
// check uses the stored ones, which contain the entries still to come.

/** 1000 typed as dollars are not 1000 euros. */
type ForeignText = { text: string; currency: string };

export type TxnDraft = {
  type: TxnType;
  /** On the keypad, in the base currency. */
  expr: string;
  /** Where the money comes from, or goes to for "In". */
  assetId: string | null;
  destId: string | null;
  liabilityId: string | null;
  /** A repayment with money from outside the ledger. */
  outside: boolean;
  /** Who moved the money, where the asset does not say. */
  memberId: string | null;
  /** The spending wallet that money taken out goes into; empty while one has to be chosen. */
  walletId: string | null;
  foreign: ForeignText | null;
  /** What left the source, where another foreign currency arrived. */
  sent: ForeignText | null;
  /** What the foreign amount last came to at the fetched rate, and what was last filled in from it. */
  offered: string | null;
  filledIn: string | null;
  /** What the asset was worth right before a sale, where the person says it; of a transfer only when asked. */
  valueBefore: string;
  interest: string;
  date: string;
  note: string;
  /** An asset to be made for money in. */
  newAsset: NewAssetValue | null;
  /** It is stored, though its entry was refused: saving again must not make another. */
  made: { id: string; from: NewAssetValue } | null;
};

/** What the sheet can begin with. Which asset it is about is then for the person to say. */
export type TxnBegun = Pick<TxnDraft, 'expr' | 'walletId' | 'date' | 'note'>;

export type TxnBooks = Pick<
  AppValue,
  'assets' | 'liveAssets' | 'liabilities' | 'liveLiabilities' | 'members' | 'ownersOf' | 'baseCurrency'
>;

const byId = <T extends Asset | Liability>(records: readonly T[], id: string | null) =>
  records.find((record) => record.id === id && isActive(record)) ?? null;

const decimalsOf = ({ baseCurrency }: Pick<TxnBooks, 'baseCurrency'>) => currencyMeta(baseCurrency).decimals;

export function newTxnDraft(
  { assets }: Pick<TxnBooks, 'assets'>,
  type: TxnType = 'In',
  assetId: string | null = null,
  begun?: TxnBegun,
): TxnDraft {
  return {
    type,
    expr: '',
    assetId: assetId ?? (begun ? null : (usualAsset(assets.filter(isActive))?.id ?? null)),
    destId: null,
    liabilityId: null,
    outside: false,
    memberId: null,
    walletId: null,
    foreign: null,
    sent: null,
    offered: null,
    filledIn: null,
    valueBefore: '',
    interest: '',
    date: today(),
    note: '',
    newAsset: null,
    made: null,
    ...begun,
  };
}

type KeypadState = { amount: number; warning: TextKey | null; ready: boolean };

/** `mayWait`: the amount can follow from a foreign one, which is typed later. */
export function keypadState(expr: string, decimals: number, mayWait: boolean): KeypadState {
  const amount = evalAmount(expr, decimals) ?? 0;
  return {
    amount,
    warning: amountWarning(expr, amount),
    ready: amountFits(amount) || (amount === 0 && mayWait),
  };
}

/** Whether the entry can turn out to be one in a foreign currency. */
export function mayBeForeign({ assets, baseCurrency }: TxnBooks, presetId: string | null): boolean {
  const preset = byId(assets, presetId);
  return (preset ? [preset] : assets.filter(isActive)).some(({ currency }) => currency !== baseCurrency);
}

/** An asset made here is chosen like any other as soon as the household has it. */
export function withMadeAsset(draft: TxnDraft, { assets }: Pick<TxnBooks, 'assets'>): TxnDraft {
  const { made } = draft;
  if (!made || !byId(assets, made.id)) return draft;
  return { ...draft, assetId: made.id, newAsset: null, made: null };
}

export function withAsset(draft: TxnDraft, assetId: string): TxnDraft {
  if (assetId === draft.assetId) return draft;
  return {
    ...draft,
    assetId,
    destId: draft.destId === assetId ? null : draft.destId,
    valueBefore: '', // It was the other asset's.
  };
}

/** What the draft is about, with the records as they are now: one that has gone meanwhile is chosen no more. */
export type TxnView = {
  /** Canonical; empty when there is none. */
  amount: string;
  /** Money goes into an asset that saving makes. */
  newAsset: NewAssetValue | null;
  source: Asset | null;
  /** The same without what is scheduled. */
  heldToday: Asset | null;
  dest: Asset | null;
  debt: Liability | null;
  /** What is owed on it today. */
  owedToday: number | null;
  paysOutside: boolean;
  /** The currency of a foreign amount beside the entry's own, if it can have one. */
  foreignCurrency: string | null;
  foreignAmount: string;
  /** The source's currency, where that is another foreign one. */
  sentCurrency: string | null;
  sentAmount: string;
  /** What leaves the source of its own currency. */
  foreignOut: number;
  /** What the source is worth at the rate at which a part of it leaves; null where the value on file counts. */
  worthAtRate: number | null;
  asksMember: boolean;
  /** The asset's owners first. */
  members: readonly FamilyMember[];
  contributorId: string | null;
};

export function txnView(draft: TxnDraft, books: TxnBooks, day: string): TxnView {
  const { type } = draft;
  const { assets, liabilities, baseCurrency } = books;
  const newAsset = type === 'In' ? draft.newAsset : null;
  const source = newAsset ? null : byId(assets, draft.assetId);
  const dest = type === 'Transfer' ? byId(assets, draft.destId) : null;
  const paysOutside = type === 'DebtPayment' && draft.outside;
  const amount = evalAmount(draft.expr, decimalsOf(books)) ?? 0;
  const foreignCurrency = foreignCurrencyOf(type, source, dest, baseCurrency);
  const heldToday = byId(books.liveAssets, source?.id ?? null);
  const foreignAmount = textIn(foreignCurrency, draft.foreign);
  const leaves = type === 'Out' || (type === 'Transfer' && foreignCurrency === source?.currency);
  const isExchange = source && foreignCurrency && ![foreignCurrency, baseCurrency].includes(source.currency);
  const sentCurrency = isExchange ? source.currency : null;
  const sentAmount = textIn(sentCurrency, draft.sent);
  const foreignOut = quantityOut(parseDecimalOrZero(leaves ? foreignAmount : sentAmount), heldToday);
  // Another day's rate says nothing of what is left, but all of it was worth its price.
  const hasRate = draft.date === day || foreignOut === heldToday?.foreign_amount;
  return {
    amount: amount > 0 ? moneyInputFromNumber(amount, decimalsOf(books)) : '',
    newAsset,
    source,
    heldToday,
    dest,
    debt: byId(liabilities, draft.liabilityId),
    owedToday: byId(books.liveLiabilities, draft.liabilityId)?.current_balance ?? null,
    paysOutside,
    foreignCurrency,
    foreignAmount,
    sentCurrency,
    sentAmount,
    foreignOut,
    worthAtRate: hasRate ? valueAtRate(amount, foreignOut, heldToday, decimalsOf(books)) : null,
    ...memberView(draft, newAsset, paysOutside ? null : source, paysOutside, books),
  };
}

function textIn(currency: string | null, typed: ForeignText | null): string {
  return typed && typed.currency === currency ? typed.text : '';
}

/** What somebody holds is shown with two decimals and may have more: who types as much as they see means all of it. */
function quantityOut(typed: number, asset: Asset | null): number {
  const held = asset?.foreign_amount ?? 0;
  return typed > 0 && Math.abs(held - typed) <= 0.005 ? held : typed;
}

/** What the ledger will take all of a foreign currency for when a part is sold: the value on file is of an older rate. */
function valueAtRate(amount: number, sold: number, asset: Asset | null, decimals: number): number | null {
  const { foreign_amount: held, current_value: onFile } = asset ?? {};
  if (!held || !onFile || sold > held) return null;
  const value = fxBaseAmount(held, amount / sold, decimals);
  // No rate doubles between two looks at it: there is a digit too many, or one is missing.
  return value > onFile / 2 && value < onFile * 2 ? value : null;
}

function foreignCurrencyOf(type: TxnType, source: Asset | null, dest: Asset | null, base: string) {
  if (!source || type === 'DebtPayment') return null;
  if (type !== 'Transfer') return source.currency === base ? null : source.currency;
  if (!dest || dest.currency === source.currency) return null;
  return dest.currency === base ? source.currency : dest.currency;
}

/** The sole owner of an asset moved its money; where there is none, the person may say who did. */
function memberView(
  { memberId }: TxnDraft,
  newAsset: NewAssetValue | null,
  source: Asset | null,
  paysOutside: boolean,
  { members, ownersOf }: TxnBooks,
): Pick<TxnView, 'asksMember' | 'members' | 'contributorId'> {
  const owners = newAsset ? ownersIn(newAsset, members) : source ? ownersOf(source.id) : [];
  const soleOwner = owners.length === 1 ? owners[0]! : null;
  const asks = paysOutside || ((newAsset || source) !== null && soleOwner === null);
  const first = newAsset ? [] : owners;
  return {
    asksMember: asks && members.length > 0,
    members: [
      ...members.filter(({ id }) => first.includes(id)),
      ...members.filter(({ id }) => !first.includes(id)),
    ],
    contributorId: asks ? memberId : soleOwner,
  };
}

/** What the foreign amount comes to in the base currency; null without an amount or a rate. */
export function amountAtRate(
  { foreignAmount }: TxnView,
  quote: { rate: number } | null,
  books: Pick<TxnBooks, 'baseCurrency'>,
): string | null {
  const decimals = decimalsOf(books);
  const value = quote ? fxBaseAmount(parseDecimalOrZero(foreignAmount), quote.rate, decimals) : 0;
  return value > 0 ? moneyInputFromNumber(value, decimals) : null;
}

/** The amount follows what is offered until the person types one of their own. */
export function withOffer(draft: TxnDraft, { amount }: TxnView, offered: string | null): TxnDraft {
  if (offered === draft.offered) return draft;
  const step = fxAutofillStep(amount, draft.filledIn, offered);
  return { ...draft, offered, ...(step && { expr: step.value, filledIn: step.lastAuto }) };
}

/** Stands for the asset that is made right before the entry. */
const NEW_ASSET = '__new_asset__';

/** Where a refused entry can be mended. */
export type TxnField =
  | 'amount'
  | 'newAsset'
  | 'asset'
  | 'valueBefore'
  | 'foreign'
  | 'sent'
  | 'wallet'
  | 'dest'
  | 'debt'
  | 'interest'
  | 'date';

const FIELD_OF: Record<TxnError, TxnField> = {
  noAsset: 'asset',
  noAmount: 'amount',
  noDest: 'dest',
  noDebt: 'debt',
  interestTooBig: 'interest',
  overdraw: 'asset',
  overpay: 'interest',
  overpayScheduled: 'interest',
};

type TxnCheck =
  | { ok: true; plan: TxnPlan }
  /** `limit` is what the asset is worth or what is owed. */
  | { ok: false; field: TxnField; text: TextKey; limit?: number };

/** Whether the person can say what the asset was worth: of a sale, of coins or shares exchanged for others, of a matured deposit. */
function hasPrice({ type, valueBefore }: TxnDraft, { source }: TxnView): boolean {
  if (type !== 'Transfer') return type === 'Out';
  return valueBefore !== '' || source?.category !== 'Cash';
}

/** Why nothing can be recorded, at the field where that can be mended. */
function refusalOf(error: TxnError, draft: TxnDraft, view: TxnView): TxnCheck {
  // No rate has turned the foreign amount into one that counts.
  if (error === 'noAmount' && parseDecimalOrZero(view.foreignAmount) > 0)
    return { ok: false, field: 'amount', text: 'fx.failed' };
  const refused = { ok: false, field: FIELD_OF[error], text: TXN_ERROR_KEY[error] } as const;
  if (error !== 'overdraw') return { ...refused, limit: view.debt?.current_balance };
  const type = hasPrice(draft, view) ? 'Out' : draft.type;
  const sourceValue = view.heldToday?.current_value ?? null;
  const limit = drawBaseValue({ type, valueBefore: draft.valueBefore, sourceValue }) ?? 0;
  // It would fit today, but what is scheduled to go out needs the rest.
  if (!overdrawsAsset(limit, Number(view.amount))) return { ...refused, text: 'errors.db.assetScheduled' };
  return type === 'Out'
    ? { ok: false, field: 'valueBefore', text: 'cashflowSheet.overdrawSale', limit }
    : { ...refused, limit };
}

/** `lock` is null when the books may contain the entry already: then they say nothing against it. */
export function checkTxn(
  draft: TxnDraft,
  view: TxnView,
  lock: { isLocked: (date: string) => boolean } | null,
): TxnCheck {
  const { type, valueBefore } = draft;
  const { source, dest, debt, newAsset, foreignCurrency, foreignOut, contributorId } = view;
  const sends = view.sentCurrency !== null;
  const saidWorth = type === 'Transfer' ? moneyInputToNumber(valueBefore) : 0;
  if (newAsset && newAsset.name.trim() === '')
    return { ok: false, field: 'newAsset', text: 'cashflowSheet.newAssetNameReq' };
  const [held, owed] = lock ? [source, debt] : [null, null];
  const sourceValue = held && (saidWorth || (view.worthAtRate ?? held.current_value));
  const result = buildTxnPlan({
    type,
    amount: view.amount,
    assetId: newAsset ? NEW_ASSET : (source?.id ?? null),
    destId: dest?.id ?? null,
    liabilityId: debt?.id ?? null,
    payExternal: view.paysOutside,
    interest: draft.interest,
    date: draft.date,
    note: draft.note,
    foreignAmt: foreignOut > 0 && !sends ? foreignOut.toFixed(8) : view.foreignAmount,
    foreignSent: sends ? foreignOut : 0,
    valueBefore,
    isForeignAsset: type !== 'Transfer' && foreignCurrency !== null,
    isCrossCcyTransfer: type === 'Transfer' && foreignCurrency !== null,
    contributorId,
    debtContributorId: contributorId,
    sourceValue,
    debtBalance: owed?.current_balance ?? null,
    liveDebtBalance: view.owedToday,
    walletId: draft.walletId,
  });
  if (!result.ok) return refusalOf(result.error, draft, view);
  if (type === 'Out' && draft.walletId === '')
    return { ok: false, field: 'wallet', text: 'cashflowSheet.toWalletSheet' };
  if (foreignOut > (held?.foreign_amount ?? Infinity)) {
    const fitsToday = foreignOut <= (view.heldToday?.foreign_amount ?? 0);
    const text = fitsToday ? 'errors.db.assetScheduled' : 'errors.db.foreignOverdraw';
    return { ok: false, field: sends ? 'sent' : 'foreign', text };
  }
  // A rate can make more of a foreign amount than the keypad lets in.
  if (Number(view.amount) > LARGEST_AMOUNT) return { ok: false, field: 'amount', text: 'flow.add.tooBig' };
  if (lock?.isLocked(draft.date)) return { ok: false, field: 'date', text: 'ledgerLock.addBlocked' };
  const { plan } = result;
  if (saidWorth === 0 || plan.op !== 'rpcCreateTransfer') return result;
  return { ok: true, plan: { ...plan, args: { ...plan.args, p_value_before: saidWorth } } };
}

/** The plan for the asset that was made for it. */
export function intoAsset(plan: TxnPlan, assetId: string): TxnPlan {
  return plan.op === 'insertCashflow' ? { ...plan, row: { ...plan.row, asset_id: assetId } } : plan;
}
