import type { Asset, Liability } from '@/core/records';
import { interestValid, type Overpaid } from '@/core/repayments';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { isLedgerLocked } from '@/ledger/ledger-lock';
import { toldSince } from '@/ledger/value-rules';
import { type TxnStanding, standingOf } from '@/spending-ui/txn-standing';
import { payableCardWallets } from '@/spending/cards';
import type { Category, Wallet } from '@/spending/records';
import { existedOn, isScheduled } from '@/spending/totals';
import {
  type DebtRoute,
  debtOverpays,
  debtRouteOf,
  type InvestChoice,
  newAssetIncomplete,
} from '@/spending/txn-links';
import { evalAmount } from '@/ui/amount-expression';
import { amountFits } from '@/ui/amount-limits';

import {
  type Books,
  type EntryChange,
  type EntryForm,
  isKnown,
  otherEnd,
  type StoredEntry,
  storedForm,
} from './entry-form';

/** What follows from the form and both ledgers. */
export type EntryFacts = {
  /** 0 while the keypad holds none. */
  amount: number;
  /** A stored entry that the person may only look at, but for its words perhaps. */
  readOnly: boolean;
  /** What they may do with it. */
  standing: TxnStanding | null;
  /** Its category and tags may change: Wealth knows nothing of them, and has only the figures of a card purchase. */
  sortable: boolean;
  /** What a stored entry is tied to is still being read: until then it is neither saved nor deleted. */
  reading: boolean;
  /** Only entries of one's own wallets can be tied to the wealth ledger. */
  ownWallet: boolean;
  isInvest: boolean;
  /** Money from an asset, which gives it away only when recorded there. */
  isWithdrawal: boolean;
  /** Money lent, in a household that has such loans among its assets. */
  isLent: boolean;
  /** Money back for something bought, which stays among the spending. */
  isRefund: boolean;
  /** The other ends of the stored entry's ties. */
  linkedAsset: Asset | null;
  linkedDebt: Liability | null;
  route: DebtRoute;
  /** The loan that the entry is for; none on somebody else's wallet. */
  debtId: string | null;
  /** The loans that can be chosen. */
  debts: readonly Liability[];
  interest: number;
  interestTooBig: boolean;
  /** Why the repayment is more than the loan can take. */
  overpays: Overpaid | null;
  /** The debt of the card that the entry is recorded on. */
  cardDebt: Liability | null;
  /** The card's debt was said with the entry in it, and stays whatever becomes of that. */
  heldByCard: boolean;
  /**
   * The debt may contain a new repayment or purchase already: its balance was said since, or a repayment of the same day is
   * there, perhaps by somebody who recorded it in the wealth ledger.
   */
  debtToldSince: boolean;
  /** The asset that the money goes into, if the same is true of its value. */
  toldAsset: Asset | null;
  /** Cards that are better paid by a transfer than as a loan. */
  payableCards: readonly Wallet[];
  /** The debt of a card whose wallet is somebody else's: it goes down only in the wealth ledger. */
  othersCard: Liability | null;
  /** Made after the day of a new entry, with a balance that may contain it already. */
  youngerWallet: Wallet | null;
  /** The entry would change closed books on this side; what leaves them as they are may always be saved. */
  closedAsset: boolean;
  closedDebt: boolean;
};

function amountOf(form: EntryForm, { decimals }: Books, stored: StoredEntry | null): number {
  // Rounding must not change an amount that nobody touched.
  if (stored && form.amount === storedForm(stored).amount) return stored.txn.amount;
  return evalAmount(form.amount, decimals) ?? 0;
}

function sameInvest(a: InvestChoice, b: InvestChoice): boolean {
  return a.mode === 'existing' && b.mode === 'existing' ? a.assetId === b.assetId : a.mode === b.mode;
}

/** Whether a wallet was made after a day, with a balance. */
function beganAfter({ opening_balance, created_at }: Wallet, date: string): boolean {
  return opening_balance !== 0 && !existedOn(created_at, date);
}

function youngerWalletOf(form: EntryForm, { me, walletById }: Books): Wallet | null {
  const touched = [form.walletId, form.kind === 'transfer' ? form.toWalletId : null];
  const younger = touched
    .map((id) => walletById.get(id ?? ''))
    .find((wallet) => wallet?.owner_id === me && !wallet.liability_id && beganAfter(wallet, form.date));
  return younger ?? null;
}

/**
 * Whether somebody has said after a day what a linked card owes, if only when they made its wallet: whatever is recorded for
 * that day is in it.
 */
function isInBalance(debt: Liability, date: string, { wallets }: Books): boolean {
  return debt.revalued_by_card
    ? wallets.some((wallet) => wallet.liability_id === debt.id && beganAfter(wallet, date))
    : date < (debt.revalued_on ?? '');
}

/** Whether a save changes what the wealth ledger has of the entry. */
function movesMoney(form: EntryForm, stored: StoredEntry | null): boolean {
  if (!stored) return true;
  const before = storedForm(stored);
  const fields = ['amount', 'interest', 'date', 'kind', 'walletId', 'toWalletId', 'debtId'] as const;
  return fields.some((field) => form[field] !== before[field]) || !sameInvest(form.invest, before.invest);
}

function categoryOf(form: EntryForm, { categories }: Books): Category | undefined {
  return categories.find(({ id }) => id === form.categoryId);
}

export function factsOf(form: EntryForm, books: Books, stored: StoredEntry | null): EntryFacts {
  const { me, wallets, walletById, assets, liabilities, liveLiabilities, cardDebts, lastClosed, unanswered } =
    books;
  const { kind, walletId, toWalletId, date, invest } = form;
  const liabilityOf = (wallet: string | null) => wallets.find(({ id }) => id === wallet)?.liability_id;
  const systemKey = categoryOf(form, books)?.system_key;
  const ownWallet = !walletId || walletById.get(walletId)?.owner_id === me;
  const isInvest = kind === 'expense' && systemKey === 'invest';
  const hasLent = assets.some(({ category, status }) => category === 'B2BLending' && status === 'Active');
  const isWithdrawal =
    kind === 'income' && (systemKey === 'withdraw' || (systemKey === 'collect_debt' && hasLent));
  const isLent = kind === 'expense' && systemKey === 'lend' && hasLent;
  const debtId = ownWallet ? form.debtId : null;

  const [asset, debt] = [otherEnd(stored?.ties.asset), otherEnd(stored?.ties.debt)];
  const linkedAsset = (asset && assets.find(({ id }) => id === asset.assetId)) ?? null;
  const linkedDebt = (debt && liabilities.find(({ id }) => id === debt.debtId)) ?? null;
  const standing = stored && standingOf(stored.txn, books, { asset: linkedAsset, debt: linkedDebt });
  const readOnly = standing !== null && standing.edits !== 'all';
  const route = debtRouteOf({
    kind,
    systemKey,
    walletLiability: liabilityOf(walletId),
    toWalletLiability: liabilityOf(toWalletId),
  });
  const repays = route.kind === 'loan' && route.dir === 'Payment';
  const followed = new Set([...cardDebts, ...wallets.flatMap(({ liability_id: card }) => card ?? [])]);
  const isOwnCard = (debt: string) =>
    wallets.some(({ liability_id, owner_id }) => liability_id === debt && owner_id === me);
  const paysUnlinked = !stored && repays && !debtId;
  const amount = amountOf(form, books, stored);
  const interest = repays ? moneyInputToNumber(form.interest) : 0;
  const chosen = liabilities.find(({ id }) => id === debtId);
  const cardDebt = (route.kind === 'card' && liabilities.find(({ id }) => id === route.liabilityId)) || null;
  const heldSinceLink =
    cardDebt !== null &&
    stored !== null &&
    !stored.txn.debt_payment_id &&
    [stored.txn.wallet_id, stored.txn.to_wallet_id].some((id) => liabilityOf(id) === cardDebt.id);
  const heldByCard = heldSinceLink || (cardDebt !== null && isInBalance(cardDebt, date, books));
  const moved = repays ? chosen : heldByCard ? null : cardDebt;
  const goesInto =
    isInvest && ownWallet && invest.mode === 'existing' && assets.find(({ id }) => id === invest.assetId);
  const closed = !unanswered && isLedgerLocked(date, lastClosed) && movesMoney(form, stored);
  const mayContain = (record: Asset | Liability) => !stored && !closed && toldSince(record, date);
  const paidThatDay = repays && !stored && !closed && !unanswered && chosen?.paid_on === date;
  return {
    amount,
    readOnly,
    standing,
    sortable:
      !readOnly ||
      (standing.edits === 'note' &&
        cardDebt !== null &&
        cardDebt === linkedDebt &&
        !stored?.txn.asset_cashflow_id),
    reading: stored?.ties.asset === 'reading' || stored?.ties.debt === 'reading',
    ownWallet,
    isInvest,
    isWithdrawal,
    isLent,
    isRefund: kind === 'income' && systemKey === 'refund',
    linkedAsset,
    linkedDebt,
    route,
    debtId,
    // A loan closed since stays the one that its payment belongs to.
    debts: liabilities.filter(
      ({ id, status }) => id === debt?.debtId || (status === 'Active' && !followed.has(id)),
    ),
    interest,
    interestTooBig: route.kind === 'loan' && debtId !== null && !interestValid(amount, interest),
    overpays:
      !unanswered && repays && chosen
        ? debtOverpays({
            amount,
            interest,
            storedBalance: chosen.current_balance,
            liveBalance: (liveLiabilities.find(({ id }) => id === debtId) ?? chosen).current_balance,
            oldPrincipal: debt?.debtId === debtId ? debt?.principal : 0,
          })
        : null,
    cardDebt,
    heldByCard,
    debtToldSince: paidThatDay || Boolean(moved && mayContain(moved)),
    toldAsset: goesInto && mayContain(goesInto) ? goesInto : null,
    payableCards: paysUnlinked ? payableCardWallets(books.writableWallets, me, walletId) : [],
    othersCard:
      (paysUnlinked &&
        liabilities.find(({ id, status }) => status === 'Active' && followed.has(id) && !isOwnCard(id))) ||
      null,
    youngerWallet: stored ? null : youngerWalletOf(form, books),
    closedAsset: closed && ownWallet && isInvest && invest.mode !== 'none',
    closedDebt:
      closed &&
      ((route.kind === 'card' && (!heldByCard || Boolean(stored?.txn.debt_payment_id))) ||
        (route.kind === 'loan' && debtId !== null)),
  };
}

/** What counts of the changes to an entry: its books may have been closed, or a right taken away, while somebody typed. */
export function allowedChanges(changes: EntryChange, books: Books, stored: StoredEntry | null): EntryChange {
  const facts = stored && factsOf(storedForm(stored), books, stored);
  if (!facts?.readOnly) return changes;
  const { note, categoryId, tags } = changes;
  return {
    ...(facts.standing?.edits === 'note' && note !== undefined && { note }),
    ...(facts.sortable && categoryId && { categoryId }),
    ...(facts.sortable && tags && { tags }),
  };
}

/** Everything that can stand between the amount and the buttons. */
export type EntryRow =
  | 'readOnly'
  | 'kind'
  | 'wallet'
  | 'toWallet'
  | 'category'
  | 'investAsset'
  | 'withdrawal'
  | 'lent'
  | 'refund'
  | 'linkedAsset'
  | 'unlinksAsset'
  | 'othersWallet'
  | 'debt'
  | 'raisesDebt'
  | 'cardDebt'
  | 'payableCards'
  | 'othersCard'
  | 'interest'
  | 'interestTooBig'
  | 'overpays'
  | 'cardToCard'
  | 'closedDebt'
  | 'date'
  | 'scheduled'
  | 'beforeWallet'
  | 'note'
  | 'tags'
  | 'more'
  | 'location'
  | 'inWealth';

/** The rows that show, from top to bottom. */
export function rowsOf(
  form: EntryForm,
  facts: EntryFacts,
  books: Books,
  { stored, moreOpen }: { stored: StoredEntry | null; moreOpen: boolean },
): EntryRow[] {
  const { assets, canWrite, today, includeInWealth } = books;
  const { readOnly, ownWallet, isInvest, isWithdrawal, linkedAsset, route } = facts;
  const transfer = form.kind === 'transfer';
  const loan = route.kind === 'loan';
  const tied = Boolean(stored?.txn.asset_cashflow_id ?? stored?.txn.debt_payment_id);
  const happened = stored?.txn.occurred_on === form.date && stored.txn.happened;
  const rows: readonly (readonly [EntryRow, boolean])[] = [
    ['readOnly', readOnly],
    ['kind', stored !== null && !readOnly && !tied],
    ['wallet', true],
    ['toWallet', transfer],
    ['category', !transfer],
    ['investAsset', isInvest && !readOnly && ownWallet && isKnown(stored?.ties.asset)],
    ['withdrawal', isWithdrawal && !readOnly && ownWallet && canWrite && assets.length > 0],
    ['lent', facts.isLent && !readOnly && ownWallet && canWrite],
    ['refund', facts.isRefund && !readOnly],
    ['linkedAsset', isInvest && readOnly && linkedAsset !== null],
    ['unlinksAsset', !readOnly && linkedAsset !== null && !(isInvest && ownWallet)],
    ['othersWallet', !readOnly && !ownWallet && canWrite && (isInvest || (loan && facts.debts.length > 0))],
    [
      'debt',
      loan && !readOnly && ownWallet && canWrite && facts.debts.length > 0 && isKnown(stored?.ties.debt),
    ],
    ['raisesDebt', loan && route.dir === 'Charge' && facts.debtId !== null && !readOnly && !tied],
    ['cardDebt', route.kind === 'card'],
    ['payableCards', facts.payableCards.length > 0],
    ['othersCard', canWrite && facts.othersCard !== null],
    ['interest', loan && route.dir === 'Payment' && facts.debtId !== null && !readOnly],
    ['interestTooBig', facts.interestTooBig],
    ['overpays', facts.overpays !== null],
    ['cardToCard', route.kind === 'blocked'],
    ['closedDebt', facts.closedDebt],
    ['date', true],
    ['scheduled', !readOnly && isScheduled({ occurred_on: form.date, happened }, today)],
    ['beforeWallet', facts.youngerWallet !== null],
    ['note', true],
    ['tags', true],
    ['more', !readOnly],
    ['location', readOnly ? form.location !== '' : moreOpen],
    ['inWealth', moreOpen && includeInWealth && !transfer && !readOnly],
  ];
  return rows.flatMap(([row, shows]) => (shows ? row : []));
}

/** Whether everything is there. Closed books are told of at the tap, with a reason. */
export function canSave(form: EntryForm, facts: EntryFacts): boolean {
  const { amount, standing, reading, route, isInvest } = facts;
  if (
    standing?.edits === 'nothing' ||
    reading ||
    route.kind === 'blocked' ||
    facts.interestTooBig ||
    facts.overpays
  )
    return false;
  if (!amountFits(amount) || !form.walletId) return false;
  if (form.kind === 'transfer') return form.toWalletId !== null && form.toWalletId !== form.walletId;
  return form.categoryId !== null && !(isInvest && newAssetIncomplete(form.invest));
}
