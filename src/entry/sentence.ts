import type { TxnKind } from '@/spending/records';

import { extractHashtags } from './hashtags';
import { categoryIn, isOwn, type QuickCategory } from './sentence-category';
import { type Finds, findIn, type Writer } from './sentence-finds';
import { dealIn, isLent, isPayingIn, isShared, payerIn } from './sentence-giver';
import { listenFor } from './sentence-hearing';
import { isGot, isSale, namesIncome, saysIncome, saysInterest } from './sentence-income';
import { loanKindsIn, type QuickLoan, repaymentIn } from './sentence-loans';
import {
  dealtBy,
  eatenOnCredit,
  impliedBy,
  isAnyGas,
  isBoughtInParts,
  isInterestAlone,
  isOnCredit,
  isSavingsBack,
  likelyIn,
} from './sentence-meaning';
import {
  cardsPaid,
  isBanked,
  isDrawnElsewhere,
  isFund,
  isKeptIn,
  isMovedFor,
  isPaidBackBy,
  isPaidInto,
  isReached,
  isRepaid,
  othersFor,
  purseFor,
} from './sentence-moves';
import { endsAt, isPurpose, sidesOf } from './sentence-wallets';
import { spokenInDigits } from './spoken-numbers';
import { type NamedWallet, ofItsKind, payerCalled, type QuickWallet } from './wallet-names';

export type QuickCandidates = Writer & {
  wallets: readonly QuickWallet[];
  categories: readonly QuickCategory[];
  /** Those that an expense can pay off. */
  loans?: readonly QuickLoan[];
};

/** What a sentence like "Cà phê 45k bằng MoMo hôm qua #bạnbè" says; null is what it leaves open. */
export type QuickEntryParse = {
  kind: TxnKind;
  amount: number | null;
  /** The amount is open because it is in another currency. */
  foreign?: boolean;
  date: string | null;
  /** Empty, like no wallet's id, where none seems to have paid yet. */
  walletId: string | null;
  /** Of a transfer. */
  toWalletId: string | null;
  categoryId: string | null;
  /** Where the sentence tells none: the one that most people would choose for what it names. */
  likelyId: string | null;
  /** The loan that is paid off. */
  debtId: string | null;
  /** What of the amount pays nothing off. */
  interest?: number;
  tags: string[];
  /** The words that said nothing else. */
  note: string;
};

const interestWordIn = listenFor(['lãi', 'interest']);

const namesCard = ({ named }: Finds) => named.some(({ kind }) => kind === 'credit_card');
const namesSavings = ({ named }: Finds) => named.some(({ match }) => isFund.test(match));

/** "Nạp thẻ 100k MoMo" buys a phone card, "trả nợ Visa" buys nothing. */
const purchasesAmong = (categories: readonly QuickCategory[]) =>
  categories.filter(({ system_key: key }) => key !== 'debt_repay');

/** Whether somebody got the money. */
function isReceived(finds: Finds, categories: readonly QuickCategory[]): boolean {
  const { words, amount, note, hear, subject, told, beside } = finds;
  // Of a card it is paid.
  if (namesCard(finds) && interestWordIn(hear) >= 0) return false;
  if (isLent(note)) return false;
  return (
    // So it is of a loan: "interest from car loan 90".
    (saysInterest(subject) && loanKindsIn(hear).length === 0) ||
    saysIncome(told) ||
    // From a wallet that holds them they are only moved.
    (isSavingsBack(note) && !namesSavings(finds)) ||
    isDrawnElsewhere(note) ||
    isSale(note) ||
    (amount !== null && isGot(words, amount, beside)) ||
    namesIncome(told, categories, note)
  );
}

/** "Tuấn ck 200k vào MoMo" and "8 người đóng quỹ cầu lông" fill a wallet of the person's own. */
const isFilledByOthers = (
  { named: [wallet], payers, note, beside }: Finds,
  categories: readonly QuickCategory[],
) =>
  wallet !== undefined &&
  payers.length === 0 &&
  wallet.kind !== 'credit_card' &&
  isPaidInto(note, wallet) &&
  isReached(note, wallet) === null &&
  isPayingIn(beside) &&
  // "Điện nước đóng 500k quỹ chung" is paid from there.
  categoryIn(beside, 'expense', categories) === null;

/** A wallet that is meant without its name. */
const unnamed = (wallet: QuickWallet): NamedWallet => ({ ...wallet, at: 0, match: '', lead: '' });

/** Which way the money went, and between which wallets. */
function movementOf(
  finds: Finds,
  categories: readonly QuickCategory[],
  wallets: readonly QuickWallet[],
): Pick<QuickEntryParse, 'kind' | 'walletId' | 'toWalletId'> {
  const { payers, note, beside, amount, hear } = finds;
  const isMoved = finds.named.some((wallet) =>
    [isKeptIn, isPaidBackBy, isBanked].some((tells) => tells(note, wallet)),
  );
  const received = !isMoved && (isReceived(finds, categories) || isFilledByOthers(finds, categories));
  // "Trả thẻ 5 triệu" is heard like "trả thẻ tín dụng 5 triệu", "rút 2 triệu" like "rút tiền mặt 2 triệu".
  const [card, otherCard] = namesCard(finds) ? [] : cardsPaid(note, wallets);
  if (otherCard) return { kind: 'transfer', walletId: finds.named[0]?.id ?? null, toWalletId: null };
  const named = card ? [...finds.named, unnamed(card)] : finds.named;
  const purse = purseFor(note, wallets);
  const { from, to } = sidesOf(named, payers, finds);
  const [only = purse && unnamed(purse), second] = named;
  const reaches = only && !second && !received ? isReached(note, only) : null;
  // "Nạp thẻ 100k MoMo" buys a phone card.
  const isBought = only && !card && !isMoved && !isMovedFor(note, only) && !isRepaid(note, only);
  const isEnd =
    isBought && categoryIn(beside, 'expense', purchasesAmong(categories)) !== null ? null : reaches;
  const ends = only && isEnd !== null ? endsAt(only, isEnd, othersFor(note, only, wallets), purse) : null;
  // "Thưởng Tết 5tr" is no money for the fund of that name, "được cho 5tr Tết" may be.
  const isOpen = received && !to && from && amount && from.at < amount.at && isPurpose(from, hear);
  const unpaid = isOnCredit(note) ? '' : undefined;
  const kind = to || ends ? 'transfer' : received || isEnd ? 'income' : 'expense';
  const payer = from && kind === 'expense' ? payerCalled(from, hear, wallets) : from;
  const [walletId = null, toWalletId = null] = ends ?? [isOpen ? null : payer ? payer.id : unpaid, to?.id];
  return { kind, walletId, toWalletId };
}

/** What the money was for. */
function purposeOf(
  finds: Finds,
  kind: TxnKind,
  { categories, loans = [], currency }: QuickCandidates,
): Pick<QuickEntryParse, 'categoryId' | 'likelyId' | 'debtId' | 'interest'> {
  const { note, subject, told, amount } = finds;
  // Savings "for the kids" are still there.
  const begun = namesSavings(finds) ? '' : finds.begun;
  const dealt = dealtBy(begun, kind, categories);
  // "Nam trả tiền lẩu" may be his share of the bill or all of it.
  const payer = kind === 'expense' && !dealt ? (payerIn(note) ?? dealIn(begun)) : null;
  const isOthers = payer !== null && !categoryIn(() => payer, 'expense', categories);
  const isGas = isAnyGas(note, currency) && !categoryIn(told, kind, categories.filter(isOwn));
  const isOpen = kind === 'transfer' || isOthers || isShared(note, kind) || isGas;
  const isBought = isBoughtInParts(note, namesCard(finds));
  const meant = isBought ? purchasesAmong(categories) : categories;
  // In "rau 40k Đi chợ" the wallet's name is all that tells what was bought, in "lãi tiết kiệm 2tr" it tells whose interest.
  const tellsByWallet = kind === 'expense' || saysInterest(subject);
  const category =
    dealt ??
    categoryIn(told, kind, meant) ??
    (tellsByWallet ? categoryIn(subject, kind, meant) : null) ??
    impliedBy(note, kind, categories);
  // "Trả nợ vay VCB" is paid from there, and for the loan of that name.
  const repayment = kind === 'expense' && !isBought ? repaymentIn(finds, loans, categories, category) : null;
  const eaten = repayment ? null : eatenOnCredit(note, category, categories);
  const categoryId = isOpen ? null : (repayment?.categoryId ?? eaten ?? category);
  const loan = loans.find(({ id }) => id === repayment?.debtId);
  return {
    categoryId,
    likelyId: isOpen || categoryId ? null : likelyIn(note, kind, categories),
    debtId: repayment?.debtId ?? null,
    interest: loan && amount && isInterestAlone(note, loan, amount.amount) ? amount.amount : undefined,
  };
}

const leftOver = /(?:^| )(?:cho|(?:for|from|in|into|to)(?: (?:the|our|my))?)$/i;

/** The South writes "gởi" for "gửi". */
const northern = (text: string) => text.replace(/\b(g)ởi\b/gi, '$1ửi');

const withNorthernNames = ({ wallets, categories, loans, ...writer }: QuickCandidates): QuickCandidates => ({
  ...writer,
  wallets: wallets.map((wallet) => ({ ...wallet, name: northern(wallet.name) })),
  categories: categories.map((category) => ({ ...category, label: northern(category.label) })),
  loans: loans?.map((loan) => ({ ...loan, name: northern(loan.name) })),
});

export function parseQuickEntry(sentence: string, today: string, known: QuickCandidates): QuickEntryParse {
  const typed = spokenInDigits(sentence);
  const text = northern(typed);
  const candidates = text === typed ? known : withNorthernNames(known);
  const { categories, tags } = candidates;
  // The note stays as it was typed.
  const asTyped = (note: string) => (text === typed ? note : note.replace(/\b(g)ửi\b/gi, '$1ởi'));
  const wallets = candidates.wallets.map(ofItsKind);
  const finds = findIn(text, today, wallets, candidates);
  const movement = movementOf(finds, categories, wallets);
  return {
    ...movement,
    ...purposeOf(finds, movement.kind, candidates),
    amount: finds.amount?.amount ?? null,
    foreign: finds.price?.foreign,
    date: finds.date?.date ?? null,
    tags: extractHashtags(sentence, tags),
    // Of "tiết kiệm 1tr cho quỹ Tết" and "moved 200 to the joint account" no "for" and no "to the" stay at the end.
    note: asTyped(movement.kind === 'transfer' ? finds.note.replace(leftOver, '') : finds.fullNote),
  };
}
