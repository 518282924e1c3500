import { ymOf } from '@/core/months';
import type { Asset, Liability } from '@/core/records';
import { interestValid, type Overpaid } from '@/core/repayments';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { mayOweMore } from '@/debts/card-bill';
import { isLedgerLocked } from '@/ledger/ledger-lock';
import { isKnown as isInFigure, toldSince } from '@/ledger/value-rules';
import { type TxnStanding, standingOf } from '@/spending-ui/txn-standing';
import { payableCardWallets } from '@/spending/cards';
import type { Txn, Wallet } from '@/spending/records';
import { systemCatIds } from '@/spending/system-categories';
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
  openLoans,
  otherEnd,
  type StoredEntry,
  storedForm,
} from './entry-form';
import { repaymentCalled } from './sentence-loans';

type Repayment = NonNullable<ReturnType<typeof repaymentCalled>>;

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
  /** It is recorded with an asset of the household, too, be it a new one. */
  intoAsset: boolean;
  /** Money from an asset, which gives it away only when recorded there. */
  isWithdrawal: boolean;
  /** Money lent, in a household that has such loans among its assets. */
  isLent: boolean;
  /** Their first money back for something bought, which stays among the spending. */
  isRefund: boolean;
  /** Their first money back from others, of which none was lent: what was paid for them may stand among the spending. */
  isPaidBack: boolean;
  /** Their first repayment, for no loan or card here: what was bought on credit may be recorded nowhere. */
  isBoughtBefore: boolean;
  /** Their first money borrowed, for no loan here: it may have to be added. */
  isNewDebt: boolean;
  /** Nothing costs or earns that little: who types 50 means thousands. Interest may be as small. */
  isFewDong: boolean;
  /** Most people also call it a transfer when they send money to others. */
  isFirstTransfer: boolean;
  /** Their first expense for money moved elsewhere, which may be to another wallet of theirs. */
  mayBeTransfer: boolean;
  /** The other ends of the stored entry's ties. */
  linkedAsset: Asset | null;
  linkedDebt: Liability | null;
  route: DebtRoute;
  /** It was spent on paying off a loan, whether one is chosen or not. */
  repays: boolean;
  /** The loan that the entry is for; none on somebody else's wallet. */
  debtId: string | null;
  /** It is recorded with that loan, too. */
  forLoan: boolean;
  /** The loans that can be chosen. */
  debts: readonly Liability[];
  interest: number;
  interestTooBig: boolean;
  /** Why the repayment is more than the loan can take; of a card's bill the person is asked. */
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
  /** A new expense from somebody else's wallet, which would pay off a loan were it recorded by them. */
  othersRepayment: boolean;
  /** What a new expense would pay off, were it not in a category that somebody has made for that loan. */
  ownRepayment: Repayment | null;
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

const debtOfWallet = (wallet: string | null, { wallets }: Books) =>
  wallets.find(({ id }) => id === wallet)?.liability_id;

/** What the facts about assets, cards and loans have in common. */
function basisOf(form: EntryForm, books: Books, stored: StoredEntry | null) {
  const { kind, walletId, toWalletId, date } = form;
  const { me, walletById, categories, lastClosed, unanswered } = books;
  const systemKey = categories.find(({ id }) => id === form.categoryId)?.system_key;
  const closed = !unanswered && isLedgerLocked(date, lastClosed) && movesMoney(form, stored);
  return {
    form,
    books,
    stored,
    amount: amountOf(form, books, stored),
    systemKey,
    ownWallet: !walletId || walletById.get(walletId)?.owner_id === me,
    route: debtRouteOf({
      kind,
      systemKey,
      walletLiability: debtOfWallet(walletId, books),
      toWalletLiability: debtOfWallet(toWalletId, books),
    }),
    /** The save would change closed books. */
    closed,
    /** Whether what somebody said of a debt may have a new entry in it. */
    mayContain: (debt: Liability) => !stored && !closed && toldSince(debt, date),
  };
}

type Basis = ReturnType<typeof basisOf>;

function assetFacts({ form, books, stored, systemKey, ownWallet, closed }: Basis) {
  const { kind, invest, date } = form;
  const { assets } = books;
  const isInvest = kind === 'expense' && systemKey === 'invest';
  const hasLent = assets.some(({ category, status }) => category === 'B2BLending' && status === 'Active');
  const goesInto =
    isInvest && ownWallet && invest.mode === 'existing' && assets.find(({ id }) => id === invest.assetId);
  const intoAsset = isInvest && ownWallet && invest.mode !== 'none';
  const isNewThere = goesInto && goesInto.id !== otherEnd(stored?.ties.asset)?.assetId;
  // A value said since an entry was recorded stays when the entry is linked.
  const stays = isNewThere && stored && isInFigure({ created_at: stored.txn.created_at, date }, goesInto);
  return {
    isInvest,
    intoAsset,
    isWithdrawal:
      kind === 'income' && (systemKey === 'withdraw' || (systemKey === 'collect_debt' && hasLent)),
    isLent: kind === 'expense' && systemKey === 'lend' && hasLent,
    toldAsset: isNewThere && !stays && !closed && toldSince(goesInto, date) ? goesInto : null,
    closedAsset: closed && intoAsset,
  };
}

/** Whether the entry is from before its card was linked, whose debt has contained it from the first. */
function isOlderThanLink(card: Liability, { books, stored }: Basis): boolean {
  if (!stored || stored.txn.debt_payment_id) return false;
  return [stored.txn.wallet_id, stored.txn.to_wallet_id].some((id) => debtOfWallet(id, books) === card.id);
}

function cardFacts(basis: Basis) {
  const { form, books, stored, route, closed, mayContain } = basis;
  const cardDebt =
    (route.kind === 'card' && books.liabilities.find(({ id }) => id === route.liabilityId)) || null;
  const heldByCard =
    cardDebt !== null && (isOlderThanLink(cardDebt, basis) || isInBalance(cardDebt, form.date, books));
  return {
    cardDebt,
    heldByCard,
    debtToldSince: cardDebt !== null && !heldByCard && mayContain(cardDebt),
    closedDebt: closed && route.kind === 'card' && (!heldByCard || Boolean(stored?.txn.debt_payment_id)),
  };
}

/** The repayment that a new expense is called like; none for a loan whose balance may have it already. */
function repaymentOf(basis: Basis, called: string): Repayment | null {
  const { form, books, stored, closed, mayContain } = basis;
  if (stored || closed || form.kind !== 'expense') return null;
  const categories = books.myCategories.map((category) => ({ ...category, label: category.name ?? '' }));
  const loans = openLoans(books);
  const repayment = repaymentCalled(called, loans, categories);
  const loan = loans.find(({ id }) => id === repayment?.debtId);
  return loan && mayContain(loan) ? null : repayment;
}

const categoryNameOf = ({ form, books, systemKey }: Basis) =>
  (!systemKey && books.myCategories.find(({ id }) => id === form.categoryId)?.name) || '';

function ownRepaymentOf(basis: Basis): Repayment | null {
  const name = categoryNameOf(basis);
  return basis.ownWallet && name ? repaymentOf(basis, name) : null;
}

/** Going by its category and its note. */
function isOthersRepayment(basis: Basis): boolean {
  const { form, books, ownWallet } = basis;
  const repayment = ownWallet ? null : repaymentOf(basis, `${categoryNameOf(basis)}, ${form.note}`);
  const loan = books.liabilities.find(({ id }) => id === repayment?.debtId);
  // They may have recorded this month's instalment already.
  return repayment !== null && ymOf(loan?.paid_on ?? '') !== ymOf(form.date);
}

function loanFacts({ form, books, stored, amount, ownWallet, route, closed, mayContain }: Basis) {
  const { me, wallets, writableWallets, liabilities, liveLiabilities, cardDebts, unanswered } = books;
  const repays = route.kind === 'loan' && route.dir === 'Payment';
  const debtId = ownWallet ? form.debtId : null;
  const forLoan = route.kind === 'loan' && debtId !== null;
  const loan = liabilities.find(({ id }) => id === debtId);
  const liveBalance = (liveLiabilities.find(({ id }) => id === debtId) ?? loan)?.current_balance ?? 0;
  const before = otherEnd(stored?.ties.debt);
  const interest = repays ? moneyInputToNumber(form.interest) : 0;
  const paidThatDay = !stored && !closed && !unanswered && loan?.paid_on === form.date;

  const followed = new Set([...cardDebts, ...wallets.flatMap(({ liability_id: card }) => card ?? [])]);
  const isOwnCard = (debt: string) =>
    wallets.some(({ liability_id, owner_id }) => liability_id === debt && owner_id === me);
  const mayPayCard = repays && !stored && !debtId;
  return {
    repays,
    debtId,
    forLoan,
    // A loan closed since stays the one that its payment belongs to.
    debts: liabilities.filter(
      ({ id, status }) => id === before?.debtId || (status === 'Active' && !followed.has(id)),
    ),
    interest,
    interestTooBig: forLoan && !interestValid(amount, interest),
    overpays:
      !unanswered && repays && loan && !mayOweMore(loan, liveBalance)
        ? debtOverpays({
            amount,
            interest,
            storedBalance: loan.current_balance,
            liveBalance,
            oldPrincipal: before?.debtId === debtId ? before?.principal : 0,
          })
        : null,
    debtToldSince: repays && loan !== undefined && (paidThatDay || mayContain(loan)),
    closedDebt: closed && forLoan,
    payableCards: mayPayCard ? payableCardWallets(writableWallets, me, form.walletId) : [],
    othersCard:
      (mayPayCard &&
        liabilities.find(({ id, status }) => status === 'Active' && followed.has(id) && !isOwnCard(id))) ||
      null,
  };
}

/** Whether they have recorded none of these so far; unknown until the entries are read. */
const isNewTo = ({ txnWindow, me }: Books, recorded: (txn: Txn) => boolean) =>
  txnWindow !== null && !txnWindow.rows.some((txn) => txn.owner_id === me && recorded(txn));

/** What such a category means is told whoever has recorded nothing with it yet, nor with the others. */
function isFirstWith({ books, systemKey }: Basis, key: string, ...others: readonly string[]): boolean {
  if (systemKey !== key) return false;
  const known = systemCatIds(books.categories, [key, ...others]);
  return isNewTo(books, ({ category_id }) => known.has(category_id ?? ''));
}

const isFirstTransfer = ({ form, books, route }: Basis): boolean =>
  form.kind === 'transfer' && route.kind === 'none' && isNewTo(books, ({ kind }) => kind === 'transfer');

export function factsOf(form: EntryForm, books: Books, stored: StoredEntry | null): EntryFacts {
  const basis = basisOf(form, books, stored);
  const { amount, systemKey, ownWallet, route } = basis;
  const [card, loan] = [cardFacts(basis), loanFacts(basis)];
  const isForNone = !stored && ownWallet && route.kind === 'loan' && !loan.forLoan;
  const { asset, debt } = stored?.ties ?? {};
  const linkedAsset = books.assets.find(({ id }) => id === otherEnd(asset)?.assetId) ?? null;
  const linkedDebt = books.liabilities.find(({ id }) => id === otherEnd(debt)?.debtId) ?? null;
  const standing = stored && standingOf(stored.txn, books, { asset: linkedAsset, debt: linkedDebt });
  const readOnly = standing !== null && standing.edits !== 'all';
  const isCardPurchase =
    card.cardDebt !== null && card.cardDebt === linkedDebt && !stored?.txn.asset_cashflow_id;
  return {
    amount,
    readOnly,
    standing,
    sortable: !readOnly || (standing.edits === 'note' && isCardPurchase),
    reading: asset === 'reading' || debt === 'reading',
    ownWallet,
    isRefund: isFirstWith(basis, 'refund'),
    isPaidBack: isFirstWith(basis, 'collect_debt', 'lend'),
    isBoughtBefore:
      isForNone && !loan.othersCard && loan.payableCards.length === 0 && isFirstWith(basis, 'debt_repay'),
    isNewDebt: isForNone && books.canWrite && isFirstWith(basis, 'borrow'),
    isFewDong: books.currency === 'VND' && systemKey !== 'interest' && amount > 0 && amount < 1000,
    isFirstTransfer: isFirstTransfer(basis),
    mayBeTransfer: !stored && books.writableWallets.length > 1 && isFirstWith(basis, 'other_transfer'),
    linkedAsset,
    linkedDebt,
    route,
    youngerWallet: stored ? null : youngerWalletOf(form, books),
    ...assetFacts(basis),
    ...card,
    ...loan,
    ownRepayment: route.kind === 'none' ? ownRepaymentOf(basis) : null,
    othersRepayment: isOthersRepayment(basis),
    // An entry is on a card or for a loan, never both.
    debtToldSince: card.debtToldSince || loan.debtToldSince,
    closedDebt: card.closedDebt || loan.closedDebt,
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
  | 'fewDong'
  | 'kind'
  | 'wallet'
  | 'toWallet'
  | 'toOthers'
  | 'category'
  | 'investAsset'
  | 'withdrawal'
  | 'lent'
  | 'refund'
  | 'paidBack'
  | 'ownTransfer'
  | 'linkedAsset'
  | 'unlinksAsset'
  | 'othersWallet'
  | 'debt'
  | 'raisesDebt'
  | 'newDebt'
  | 'cardDebt'
  | 'payableCards'
  | 'othersCard'
  | 'boughtBefore'
  | 'ownRepayment'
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
  const hasDebts = facts.debts.length > 0 || facts.othersCard !== null;
  const tied = Boolean(stored?.txn.asset_cashflow_id ?? stored?.txn.debt_payment_id);
  const mayTie = !readOnly && ownWallet && canWrite;
  const happened = stored?.txn.occurred_on === form.date && stored.txn.happened;
  const rows: readonly (readonly [EntryRow, boolean])[] = [
    ['readOnly', readOnly],
    ['fewDong', !stored && facts.isFewDong],
    ['kind', (stored !== null || facts.mayBeTransfer) && !readOnly && !tied],
    ['wallet', true],
    ['toWallet', transfer],
    ['toOthers', facts.isFirstTransfer && !stored],
    ['category', !transfer],
    ['investAsset', isInvest && !readOnly && ownWallet && isKnown(stored?.ties.asset)],
    ['withdrawal', isWithdrawal && mayTie && assets.length > 0],
    ['lent', facts.isLent && mayTie],
    ['refund', facts.isRefund && !readOnly],
    ['paidBack', facts.isPaidBack && !isWithdrawal && !readOnly],
    ['ownTransfer', facts.mayBeTransfer],
    ['linkedAsset', isInvest && readOnly && linkedAsset !== null],
    ['unlinksAsset', !readOnly && linkedAsset !== null && !(isInvest && ownWallet)],
    [
      'othersWallet',
      facts.othersRepayment || (!readOnly && !ownWallet && canWrite && (isInvest || (loan && hasDebts))),
    ],
    ['debt', loan && mayTie && facts.debts.length > 0 && isKnown(stored?.ties.debt)],
    ['raisesDebt', facts.forLoan && !facts.repays && !readOnly && !tied],
    ['newDebt', facts.isNewDebt],
    ['cardDebt', route.kind === 'card'],
    ['payableCards', facts.payableCards.length > 0],
    ['boughtBefore', facts.isBoughtBefore],
    ['othersCard', canWrite && ownWallet && facts.othersCard !== null],
    ['ownRepayment', facts.ownRepayment !== null],
    ['interest', facts.forLoan && facts.repays && !readOnly],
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
  const { amount, standing, reading, route, isInvest, interestTooBig, overpays } = facts;
  if (standing?.edits === 'nothing' || reading) return false;
  if (route.kind === 'blocked' || interestTooBig || overpays) return false;
  if (!amountFits(amount) || !form.walletId) return false;
  if (form.kind === 'transfer') return form.toWalletId !== null && form.toWalletId !== form.walletId;
  return form.categoryId !== null && !(isInvest && newAssetIncomplete(form.invest));
}
