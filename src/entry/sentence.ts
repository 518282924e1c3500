import type { DateOrder } from '@/core/dates';
import { foldForSearch } from '@/core/search';
import type { TxnKind } from '@/spending/records';

import { extractHashtags, withoutHashtags } from './hashtags';
import { type Found, numerals, parseAmount } from './sentence-amount';
import { categoryIn, type QuickCategory, type QuickLoan, repaymentIn } from './sentence-category';
import { isForLater, parseDate } from './sentence-date';
import { dealIn, isShared, payerIn } from './sentence-giver';
import { listenFor, vocabularyOf } from './sentence-hearing';
import { isGot, isSale, namesIncome, saysIncome, saysInterest } from './sentence-income';
import { dealtBy, impliedBy, isAnyGas, isBoughtInParts, isSavingsBack, likelyIn } from './sentence-meaning';
import { isFund, isReached, purseFor } from './sentence-moves';
import { blot, hearingOf, markUsed, noteOf, placesOf, without, type Word, wordsOf } from './sentence-typed';
import {
  endsAt,
  isConnector,
  type NamedWallet,
  ofItsKind,
  payersAmong,
  type QuickWallet,
  sidesOf,
  walletsIn,
} from './sentence-wallets';
import { QUICK_CONNECTORS, QUICK_DATE_WORDS, QUICK_NUMBER_WORDS, QUICK_WALLET_WORDS } from './sentence-words';

export type QuickCandidates = {
  wallets: readonly QuickWallet[];
  categories: readonly QuickCategory[];
  /** The names of the person's tags. */
  tags?: readonly string[];
  /** That of the household; without one every currency counts. */
  currency?: string;
  /** In which the person reads dates; the day first when not given. */
  dateOrder?: DateOrder;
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
  walletId: string | null;
  /** Of a transfer. */
  toWalletId: string | null;
  categoryId: string | null;
  /** Where the sentence tells none: the one that most people would choose for what it names. */
  likelyId: string | null;
  /** The loan that is paid off. */
  debtId: string | null;
  tags: string[];
  /** The words that said nothing else. */
  note: string;
};

const interestWordIn = listenFor(['lãi', 'interest']);
const numberWords = vocabularyOf(QUICK_NUMBER_WORDS);
const dateWords = vocabularyOf([
  ...QUICK_NUMBER_WORDS,
  ...QUICK_CONNECTORS,
  ...QUICK_WALLET_WORDS,
  ...QUICK_DATE_WORDS,
]);

const isAccented = (word?: Word) => word !== undefined && word.typed.toLowerCase() !== word.folded;
/** "Thu từ" is money received, "chị Thu 5 ký cam" a friend, "thứ tư" a Wednesday; folded they are the same. */
const isThu = ({ typed }: Word, former?: Word, next?: Word) =>
  (typed === 'Thu' && isAccented(former)) || (typed.toLowerCase() === 'thu' && isAccented(next));

/** "Tháng sáu" is June, "tháng sau" the next month; folded they are the same, too. */
const isSix = ({ typed }: Word, former?: Word) =>
  /^sáu$/i.test(typed.normalize()) && former?.folded === 'thang';

/** "2 triệu tư" is 2.4 million, "2 triệu từ MoMo" comes from there; folded they are the same, too. */
const isFour = ({ typed }: Word, former?: Word) =>
  /^tư$/i.test(typed.normalize()) && /(?:trieu|tr|cu|ty|ti)$/.test(former?.folded ?? '');

const beforeBonus = /^(?:tien|luong|nhan|duoc|trung|lanh|linh|co|moi|vua|da|nay|nam|tet|ty|cty|sep|\d+)$/;
/**
 * Without accents a bonus follows few words: "bun bo thuong" is an ordinary one, "ca phe voi Thuong" with a friend, who also
 * does things: "Thuong tra 200k".
 */
const isNoBonus = ({ typed }: Word, former?: Word, next?: Word) =>
  /^thuong$/i.test(typed) &&
  ((former !== undefined && !former.used && !beforeBonus.test(former.folded)) ||
    /^(?:tra|gui|ck|muon|vay|thuc)$/.test(next?.folded ?? ''));

/** The first word of "hồi sáng nay", "mấy bữa nay" and "trả bằng MoMo" goes with the day or the wallet. */
const isLeading = ({ typed }: Word, next: Word) =>
  isConnector(typed) ||
  /^(?:(?:hồi|mấy) .*|trả bằng|tra bang|paid (?:with|by))$/i.test(`${typed} ${next.typed}`.normalize());

/** "12/3" may also be a price and how many there were. */
const isShort = ({ match }: Found) => /^\d+\/\d+$/.test(match);

/** "Mới Nam trả tiền cơm" tells who paid as "Nam trả tiền cơm" does. */
const toldBy = (words: readonly Word[]) => noteOf(words).replace(/^(?:(?:nay|mới|moi|vừa|vua|đã|da) )+/i, '');

const walletWords = new Set(
  [...QUICK_WALLET_WORDS, 'quẹt', 'chuyển', 'ck', 'đã', 'trả', 'paid'].flatMap((word) => [
    word,
    foldForSearch(word),
  ]),
);

/** After the price "quẹt thẻ VPBank" and "Chase card" only tell which wallet it was, and leave no word for the note. */
function withoutWalletWords(words: readonly Word[], price: Found): Word[] {
  const left = words.map((word) => ({ ...word }));
  const isLater = (word?: Word) => word !== undefined && word.at > price.at;
  for (const [index, word] of [...left.entries()].reverse()) {
    const [typed, former, next] = [word.typed.toLowerCase(), left[index - 1], left[index + 1]];
    // "Cà thẻ"; but "50k ca MoMo" is a fish.
    const swipes = word.folded === 'ca' && next?.folded === 'the';
    const leads = next?.used && (isConnector(typed) || walletWords.has(typed) || swipes);
    const follows = /^(?:card|account)$/.test(typed) && former?.used && isLater(former);
    if (isLater(word) && (leads || follows)) word.used = true;
  }
  return left;
}

/** The price and the day that a sentence names. */
function figuresIn(
  words: readonly Word[],
  named: readonly NamedWallet[],
  today: string,
  { currency, dateOrder }: QuickCandidates,
) {
  const hear = hearingOf(words);
  // "2 may tinh" are two computers.
  const machines = placesOf(words, ({ typed }) => typed === 'may');
  // The digits of "Visa 1234" are no amount. In "1 triệu hai MoMo" the number ends before the wallet.
  const numbered = named.filter(
    ({ match, lead }) => /\d/.test(match) || (numerals.includes(foldForSearch(lead)) && !isConnector(lead)),
  );
  const numbers = placesOf(words, isFour).reduce(
    (sentence, { at }) => `${sentence.slice(0, at)}4 ${sentence.slice(at + 2)}`,
    blot(hear(numberWords), [...machines, ...numbered]),
  );
  const first = parseAmount(numbers, currency);
  const prices = first?.isPrice && first.amount > 0 ? [first] : [];
  const undated = [...machines, ...named, ...prices, ...placesOf(words, isThu), ...placesOf(words, isSix)];
  const date = parseDate(blot(hear(dateWords), undated), today, dateOrder);
  // The digits of a date are an amount only when there are no others.
  const beside = date && parseAmount(blot(numbers, [date]), currency);
  return { date, price: beside ?? (date && !isShort(date) ? null : first) };
}

export function parseQuickEntry(text: string, today: string, candidates: QuickCandidates): QuickEntryParse {
  const { categories, tags, loans = [] } = candidates;
  const wallets = candidates.wallets.map(ofItsKind);
  const words = wordsOf(withoutHashtags(text, tags));
  const hear = hearingOf(words);
  const named = walletsIn(words, hear, wallets);
  const { date: day, price } = figuresIn(words, named, today, candidates);
  const date = day && !isForLater(hear, day, today) ? day : null;
  const amount = price && price.amount > 0 ? price : null;

  // "Cổ phiếu VCB 5tr" and "credit card fee 95" also tell by it what was paid for, "VCB 300k tiền nước" does not.
  const telling: readonly Found[] = named.filter(
    ({ isNickname, lead, at, match }) =>
      isNickname &&
      !isConnector(lead) &&
      at < (amount?.at ?? Infinity) &&
      (at > 0 || amount?.at !== match.length + 1),
  );
  const places = (date ? [date, ...named] : named).filter((place) => !telling.includes(place));
  markUsed(words, places);
  for (const [index, word] of [...words.entries()].reverse()) {
    const next = words[index + 1];
    if (next?.used) word.used ||= isLeading(word, next);
  }
  // The amount comes after these words: none leads to it, and "an sang 50k" is a breakfast.
  if (amount) {
    // "Mua thuốc hết 350 ngàn"
    const spent = placesOf(words, ({ folded }, _, next) => folded === 'het' && next?.at === amount.at);
    markUsed(words, [amount, ...spent]);
  }
  const fullNote = noteOf(amount ? withoutWalletWords(words, amount) : words);
  markUsed(words, telling);
  const note = toldBy(words);

  const payers = payersAmong(named, hear);
  // "From savings" is neither an investment nor an income, and "2 tram ngan" no tram.
  const others = without(hear, price ? [...payers, price] : payers);
  // "Qua MoMo" and "hôm qua" are no presents ("quà").
  const leads = placesOf(words, ({ typed, used }) => used && isConnector(typed));
  const subject = without(others, leads);
  // "Ăn trưa 50k thẻ lương" is a lunch: a wallet after other words is only where the money was.
  const begins = words.find(({ used }) => !used)?.at ?? Infinity;
  const told = without(subject, [...named.filter(({ at }) => at > begins), ...placesOf(words, isNoBonus)]);
  const used = [...places, ...leads, ...(amount ? [amount] : [])];
  const unused = without(hear, [...used, ...telling]);

  const isInterest = saysInterest(subject);
  const byCard = named.some(({ kind }) => kind === 'credit_card');
  const isSaved = named.some(({ match }) => isFund.test(match));
  // Of a card it is paid.
  const isCharged = byCard && interestWordIn(hear) >= 0;
  const received =
    !isCharged &&
    (isInterest ||
      saysIncome(told) ||
      // From a wallet that holds them they are only moved.
      (isSavingsBack(note) && !isSaved) ||
      isSale(words) ||
      (amount !== null && isGot(words, amount, unused)) ||
      namesIncome(told, categories, note));

  const { from, to } = sidesOf(named, payers, { hear, others, note });
  const purse = purseFor(note, wallets);
  // "Rút 2 triệu" is heard like "rút tiền mặt 2 triệu".
  const [only = purse && { ...purse, at: 0, match: '', lead: '' }, second] = named;
  const reaches = only && !second && !received ? isReached(note, only) : null;
  // "Nạp thẻ 100k MoMo" buys a phone card, "trả nợ Visa" buys nothing.
  const purchases = categories.filter(({ system_key: key }) => key !== 'debt_repay');
  const isEnd = reaches !== null && categoryIn(unused, 'expense', purchases) ? null : reaches;
  // Who has no other wallet got it from somewhere.
  const ends = only && isEnd !== null && wallets.length > 1 ? endsAt(only, isEnd, wallets, purse) : null;
  const [source = null, receiver = null] = ends ?? [from?.id, to?.id];

  const kind = to || ends ? 'transfer' : received || isEnd ? 'income' : 'expense';
  // What is said before the price, or all after one that comes first; savings "for the kids" are still there.
  const begun = isSaved ? '' : toldBy(words.filter(({ at }) => at < (amount?.at || Infinity)));
  const dealt = dealtBy(begun, kind, categories);
  // "Nam trả tiền lẩu" may be his share of the bill or all of it.
  const payer = kind === 'expense' && !dealt ? (payerIn(note) ?? dealIn(begun)) : null;
  const isOthers = payer !== null && !categoryIn(() => payer, 'expense', categories);
  const isOpen = isOthers || isShared(note, kind) || isAnyGas(note, candidates.currency);
  const isBought = isBoughtInParts(note, byCard);
  const meant = isBought ? purchases : categories;
  // In "rau 40k Đi chợ" the wallet's name is all that tells what was bought, in "lãi tiết kiệm 2tr" it tells whose interest.
  const asNamed = kind === 'expense' || isInterest ? categoryIn(subject, kind, meant) : null;
  const category = dealt ?? categoryIn(told, kind, meant) ?? asNamed ?? impliedBy(note, kind, categories);
  // "Trả nợ vay VCB" is paid from there, and for the loan of that name.
  const repayment =
    kind === 'expense' && !isBought ? repaymentIn(without(hear, used), loans, categories, category) : null;
  const categoryId = kind === 'transfer' || isOpen ? null : (repayment?.categoryId ?? category);
  return {
    kind,
    amount: amount?.amount ?? null,
    foreign: price?.foreign,
    date: date?.date ?? null,
    walletId: source,
    toWalletId: receiver,
    categoryId,
    likelyId: isOpen || categoryId ? null : likelyIn(note, kind, categories),
    debtId: repayment?.debtId ?? null,
    tags: extractHashtags(text, tags),
    note: kind === 'transfer' ? note : fullNote,
  };
}
