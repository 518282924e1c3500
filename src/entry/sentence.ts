import type { DateOrder } from '@/core/dates';
import { foldForSearch } from '@/core/search';
import type { TxnKind, Wallet } from '@/spending/records';

import { extractHashtags, withoutHashtags } from './hashtags';
import { type Found, type FoundAmount, numerals, parseAmount } from './sentence-amount';
import { categoryIn, type QuickCategory } from './sentence-category';
import { parseDate } from './sentence-date';
import { isGift, isGivenOn, isShared } from './sentence-giver';
import { everyWord, heardIn, type Hearing, listenFor, placeOf, vocabularyOf } from './sentence-hearing';
import { isReached, reachedAmong } from './sentence-moves';
import {
  QUICK_CONNECTORS,
  QUICK_COST_WORDS,
  QUICK_DATE_WORDS,
  QUICK_INCOME_WORDS,
  QUICK_INTEREST_WORDS,
  QUICK_NUMBER_WORDS,
  QUICK_PAYING_WORDS,
  QUICK_RETURN_WORDS,
  QUICK_SOURCE_WORDS,
  QUICK_TOP_UP_WORDS,
  QUICK_TRANSFER_WORDS,
} from './sentence-words';

/** Of two wallets of one name the person's own is meant. */
type QuickWallet = Pick<Wallet, 'id' | 'name'> & Partial<Pick<Wallet, 'my_role' | 'kind'>>;

export type QuickCandidates = {
  wallets: readonly QuickWallet[];
  categories: readonly QuickCategory[];
  /** The names of the person's tags. */
  tags?: readonly string[];
  /** That of the household; without one every currency counts. */
  currency?: string;
  /** In which the person reads dates; the day first when not given. */
  dateOrder?: DateOrder;
};

/** What a sentence like "Cà phê 45k bằng MoMo hôm qua #bạnbè" says; null is what it leaves open. */
export type QuickEntryParse = {
  kind: TxnKind;
  amount: number | null;
  date: string | null;
  walletId: string | null;
  /** Of a transfer. */
  toWalletId: string | null;
  categoryId: string | null;
  tags: string[];
  /** The words that said nothing else. */
  note: string;
};

const transferWordIn = listenFor(QUICK_TRANSFER_WORDS);
const movedIn = listenFor(['chuyển']);
const topUpIn = listenFor(QUICK_TOP_UP_WORDS);
const incomeWordIn = listenFor(QUICK_INCOME_WORDS);
const payingWordIn = listenFor(QUICK_PAYING_WORDS);
const costWordIn = listenFor(QUICK_COST_WORDS);
const returnWordIn = listenFor(QUICK_RETURN_WORDS);
const interestIn = listenFor(QUICK_INTEREST_WORDS);
const earning = vocabularyOf(['được đổ giảm bớt kiệm dành']);
const putAsideIn = listenFor(['gửi', 'deposit']);
const interestWordIn = listenFor(['lãi', 'interest']);
const feeIn = listenFor(['phí rút', 'phí chuyển', 'phí nạp', 'atm fee', 'transfer fee', 'withdrawal fee']);
const numberWords = vocabularyOf(QUICK_NUMBER_WORDS);
const dateWords = vocabularyOf([...QUICK_NUMBER_WORDS, ...QUICK_CONNECTORS, ...QUICK_DATE_WORDS]);

/** Single words, typed with their accents or without any. */
const wordSet = (words: readonly string[]) => new Set(words.flatMap((word) => [word, foldForSearch(word)]));
const connectors = wordSet(QUICK_CONNECTORS);
const sourceWords = wordSet(QUICK_SOURCE_WORDS);

type Word = {
  typed: string;
  folded: string;
  at: number;
  used: boolean;
  /** No space stands before it. */
  glued: boolean;
};

/** Japanese and Chinese keyboards type "１２００" as well as "1200". */
const halfWidth = (text: string) =>
  text.replace(/[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0)).replace(/￥/g, '¥');

/** Without their accents "đô" is also "đổ" and "đồ", and "thứ 6 tới" a Friday evening. */
const plainWord = (typed: string) => halfWidth(typed).replace(/^đô$/i, 'dollar').replace(/^tới$/i, 'next');

const eastern = String.raw`[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}ー]`;
/** "昼ごはん1200円現金" is written without spaces. */
const seams = new RegExp(
  String.raw`(?<=${eastern})(?=[\p{Nd}¥￥$])|(?<=\p{Nd}|[円元원蚊]|块钱?)(?=${eastern})`,
  'u',
);

function wordsOf(text: string): Word[] {
  let at = 0;
  return text
    .split(/\s+/)
    .filter(Boolean)
    .flatMap((token) => token.split(seams).map((typed, piece) => ({ typed, glued: piece > 0 })))
    .map(({ typed, glued }, index) => {
      if (index > 0 && !glued) at += 1;
      const word = { typed, folded: foldForSearch(plainWord(typed)), at, used: false, glued };
      at += word.folded.length;
      return word;
    });
}

/** The sentence again, with something in the place of each word. */
const joined = (words: readonly Word[], textOf: (word: Word) => string) =>
  words
    .map((word) => (word.glued ? '' : ' ') + textOf(word))
    .join('')
    .slice(1);

/** The sentence with what was found blotted out, everything else in its place. */
function blot(sentence: string, finds: readonly Found[]): string {
  return finds.reduce(
    (text, { at, match }) => text.slice(0, at) + '|'.repeat(match.length) + text.slice(at + match.length),
    sentence,
  );
}

type NamedWallet = Found &
  Pick<QuickWallet, 'id' | 'kind'> & {
    /** The word before its name, "ví" passed over. */
    lead: string;
  };

function wordBefore(words: readonly Word[], at: number): string {
  const before = words.filter((word) => word.at < at).map(({ typed }) => typed.toLowerCase());
  return before.findLast((word) => word !== 'ví' && word !== 'vi') ?? '';
}

/** The wallets in the order in which they are named. "MoMo savings" does not name a wallet "MoMo" too. */
function walletsIn(
  words: readonly Word[],
  hear: Hearing,
  wallets: QuickCandidates['wallets'],
): NamedWallet[] {
  const found: NamedWallet[] = [];
  const isOwn = ({ my_role: role }: QuickWallet) => Number(role === 'owner');
  const whole = hear(everyWord);
  const byLength = [...wallets].sort((a, b) => b.name.length - a.name.length || isOwn(b) - isOwn(a));
  for (const { id, name, kind } of byLength) {
    const match = foldForSearch(name);
    const at = match && whole.includes(match) ? placeOf(blot(hear(vocabularyOf([name])), found), match) : -1;
    if (at >= 0) found.push({ id, kind, match, at, lead: wordBefore(words, at) });
  }
  return found.sort((a, b) => a.at - b.at);
}

/** The first wallet named, unless it merely occurs ("tiền mặt") and another one is said to pay ("bằng MoMo"). */
function sourceOf([first]: readonly NamedWallet[], [payer]: readonly NamedWallet[]): NamedWallet | undefined {
  return first && connectors.has(first.lead) ? first : (payer ?? first);
}

/** In "nạp MoMo 200k từ tiền mặt" and "nạp 200k tiền mặt vào MoMo" it is MoMo. */
function toppedUp(
  named: readonly NamedWallet[],
  paying: readonly NamedWallet[],
  topUp: number,
): NamedWallet | undefined {
  if (topUp < 0 || named.length < 2) return undefined;
  const into = named.find((wallet) => /^(?:vao|into)$/.test(foldForSearch(wallet.lead)));
  return into ?? named.find((wallet) => wallet.at > topUp && !paying.includes(wallet));
}

/** "MoMo sang Vietcombank", "Monzo to savings" */
function isLed(sentence: string, [first, second]: readonly NamedWallet[]): boolean {
  return (
    first !== undefined &&
    second !== undefined &&
    /^ (?:sang|vao|ve|to|into|->|→) $/.test(sentence.slice(first.at + first.match.length, second.at))
  );
}

/** Source and target of a transfer that names one wallet: who has two means the other one, too. */
function endsAt({ id }: NamedWallet, isTarget: boolean, wallets: QuickCandidates['wallets']) {
  const others = wallets.filter((wallet) => wallet.id !== id);
  const other = others.length === 1 ? (others[0]?.id ?? null) : null;
  return isTarget ? [other, id] : [id, other];
}

/** "Thu từ" is money received, "thứ tư" a Wednesday; folded they are the same. */
function receipts(words: readonly Word[]): Found[] {
  return words
    .filter(({ typed }, index) => {
      const next = words[index + 1];
      return typed.toLowerCase() === 'thu' && next && next.typed.toLowerCase() !== next.folded;
    })
    .map(({ folded, at }) => ({ match: folded, at }));
}

/** "Tháng sáu" is June, "tháng sau" the next month; folded they are the same, too. */
function sixes(words: readonly Word[]): Found[] {
  return words
    .filter(({ typed }, index) => /^sáu$/i.test(typed.normalize()) && words[index - 1]?.folded === 'thang')
    .map(({ folded, at }) => ({ match: folded, at }));
}

/** "12/3" may also be a price and how many there were. */
const isShort = ({ match }: Found) => /^\d+\/\d+$/.test(match);

/** Before "thu" these make it a friend, a season, a cake or a fish. */
const notReceived = new Set(['trung', 'mua', 'ca', 'chi', 'co', 'ba', 'em', 'cho', 'voi']);

/**
 * "Thu 5 triệu" and "thu hôm qua 5 triệu" are money received, "thu 12" is a lunch on Thursday, "với Thu 50k" one with a
 * friend.
 */
function isReceipt(words: readonly Word[], { at, amount }: FoundAmount): boolean {
  const [last, former] = words.filter((word) => word.at < at && !word.used).reverse();
  const isThu = last?.typed === 'thu' || (last?.typed === 'Thu' && last.at === 0);
  return amount >= 1000 && isThu && !notReceived.has(former?.folded ?? '');
}

/** What a market sells, and how: before anything else "ban" may also be a friend or a table. */
const soldGoods = [
  'hang|rau|ca(?! phe)|thit|trung|gao|lua|khoai|mia|vang|trai cay|xoai|buoi|sau rieng|mit|chuoi|cam|quyt|oi',
  'chom chom|thanh long|du du|dua (?:hau|leo|xiem)|heo|lon|ga|vit|bo|trau|tom|cay|ve chai|phe lieu',
].join('|');
const measures = 'ky|ki|kg|ta|tan|gia|chuc|trai|con|bo|bao|thung|chi|cay|phan';
/** Who rides says "đi Grab". */
const driven = 'ch[ạa]y (?:grab|be|taxi|ship|xe(?: [ôo]m)?)(?= $)';
const sale = new RegExp(
  String.raw`^(?:(?:đã|da|vừa|vua|mới|moi|tiền|tien|thu) )?(?:bán|thu ti[eề]n|ban (?:${soldGoods}|\d+ (?:${measures}))|${driven}) `,
  'i',
);

/** "Bán rau 350k" is a sale, "thu tiền 3 khách 350k" its price, whatever day is named before. */
const isSale = (words: readonly Word[]) => {
  const left = words.filter(({ used }) => !used).map(({ typed }) => typed.normalize());
  return sale.test(`${left.join(' ')} `);
};

/** "Chạy xe được 400k" tells what came of it, "đổ được 50k xăng" what it cost, "để dành được 2tr" what was kept. */
const isEarned = (hear: Hearing) =>
  /(?<!\b(?:do|giam|bot|kiem|danh) )\bduoc \|/.test(hear(earning)) && payingWordIn(hear) < 0;

/**
 * Somebody who made a category "Bán hàng" for what they earn has said so by naming it. One that everybody has says so
 * where nothing else is said: "給料 250000円".
 */
function namesIncome(hear: Hearing, categories: readonly QuickCategory[], note: string): boolean {
  const said = foldForSearch(note);
  const named = categories.filter(
    ({ default_key: key, system_key: system, label }) => !(key ?? system) || foldForSearch(label) === said,
  );
  return (
    categoryIn(hear, 'income', named) !== null &&
    categoryIn(hear, 'expense', categories) === null &&
    payingWordIn(hear) < 0
  );
}

function saysIncome(hear: Hearing): boolean {
  if (isGivenOn(hear)) return false;
  if (returnWordIn(hear) >= 0) return true;
  const [income, paying] = [incomeWordIn(hear), payingWordIn(hear)];
  return income >= 0 && (paying < 0 || income < paying) && costWordIn(hear) < 0;
}

/** "Gui lai tiet kiem" puts money aside again, "lai tiet kiem" is its interest. */
function saysInterest(hear: Hearing): boolean {
  const [interest, aside] = [interestIn(hear), putAsideIn(hear)];
  return interest >= 0 && (aside < 0 || interest < aside);
}

/** Marks the words of a find, but none that only ends in it, as "phở50k" does. */
function markUsed(words: readonly Word[], sentence: string, { at, match }: Found) {
  for (const word of words)
    if (word.at < at + match.length && word.at + word.folded.length > at)
      word.used ||= !/[\p{L}\p{Nd}]/u.test(sentence.slice(word.at, at));
}

function noteOf(words: readonly Word[]): string {
  const left = words.map((word, index) => ({ ...word, glued: word.glued && !words[index - 1]?.used }));
  const note = joined(
    left.filter(({ used }) => !used),
    ({ typed }) => typed,
  )
    .replace(/ +(?=[,.!?])/g, '')
    .replace(/^[\s,.;:-]+|(?<![\s,.;:-])[\s,.;:-]+$/g, '');
  // "£10 on lunch"
  return words[0]?.used ? note.replace(/^(?:on|for) /i, '') : note;
}

export function parseQuickEntry(
  text: string,
  today: string,
  { wallets, categories, tags, currency, dateOrder }: QuickCandidates,
): QuickEntryParse {
  const words = wordsOf(withoutHashtags(text, tags));
  const sentence = joined(words, ({ folded }) => folded);
  const hear: Hearing = (vocabulary) => joined(words, ({ typed }) => heardIn(plainWord(typed), vocabulary));
  // "2 may tinh" are two computers.
  const machines = words.filter(({ typed }) => typed === 'may').map(({ at }) => ({ match: 'may', at }));
  const numbers = blot(hear(numberWords), machines);

  const named = walletsIn(words, hear, wallets);
  // The digits of "Visa 1234" are no amount, those of a date only when there are no others. In "1 triệu hai MoMo" the
  // number ends before the wallet.
  const rest = blot(
    numbers,
    named.filter(
      ({ match, lead }) =>
        /\d/.test(match) || (numerals.includes(foldForSearch(lead)) && !connectors.has(lead)),
    ),
  );
  const first = parseAmount(rest, currency);
  const scaled = first?.scaled ? [first] : [];
  const undated = [...machines, ...named, ...scaled, ...receipts(words), ...sixes(words)];
  const date = parseDate(blot(hear(dateWords), undated), today, dateOrder);
  const beside = date && parseAmount(blot(rest, [date]), currency);
  const price = beside ?? (date && !isShort(date) ? null : first);
  const amount = price && price.amount > 0 ? price : null;

  for (const found of [date, ...named]) if (found) markUsed(words, sentence, found);
  // The amount comes after this: nothing leads to it, and "an sang 50k" is a breakfast.
  for (const [index, word] of [...words.entries()].reverse())
    if (words[index + 1]?.used) word.used ||= connectors.has(word.typed.toLowerCase());
  if (amount) markUsed(words, sentence, amount);

  const moved = named.length > 1 && movedIn(hear) >= 0;
  // "Trả qua MoMo" is paid from there, "chuyển Vietcombank qua MoMo" arrives there.
  const paying = named.filter(({ lead }) => sourceWords.has(lead) && !(moved && lead === 'qua'));
  const note = noteOf(words);
  const reached = named.length > 1 ? reachedAmong(note, named) : undefined;
  const target = toppedUp(named, paying, topUpIn(hear)) ?? reached;
  const from = target ? named.find((wallet) => wallet !== target) : sourceOf(named, paying);
  const to = named.find((wallet) => wallet !== from);
  // "From savings" is neither an investment nor an income.
  // Nor is "2 tram ngan" a tram.
  const others: Hearing = (vocabulary) => blot(hear(vocabulary), price ? [...paying, price] : paying);
  // And "qua MoMo" and "hôm qua" are no presents ("quà").
  const leading = words
    .filter(({ typed, used }) => used && connectors.has(typed.toLowerCase()))
    .map(({ folded, at }) => ({ match: folded, at }));
  const subject: Hearing = (vocabulary) => blot(others(vocabulary), leading);
  const moves =
    to !== undefined &&
    feeIn(hear) < 0 &&
    (reached !== undefined || transferWordIn(others) >= 0 || isLed(hear(everyWord), named));
  // "Ăn trưa 50k thẻ lương" is a lunch: a wallet after other words is only where the money was.
  const begins = words.find(({ used }) => !used)?.at ?? Infinity;
  const places = named.filter(({ at }) => at > begins);
  const told: Hearing = (vocabulary) => blot(subject(vocabulary), places);
  const unused: Hearing = (vocabulary) =>
    blot(
      hear(vocabulary),
      [amount, date, ...named].filter((found) => found !== null),
    );
  const isInterest = saysInterest(subject);
  // Of a card it is paid.
  const isCharged = named.some(({ kind }) => kind === 'credit_card') && interestWordIn(hear) >= 0;
  const received =
    !isCharged &&
    (saysIncome(told) ||
      isInterest ||
      isSale(words) ||
      (amount !== null && (isGift(unused) || isEarned(unused) || isReceipt(words, amount))) ||
      namesIncome(told, categories, note));
  const [only, second] = named;
  const reaches = only && !second && !received ? isReached(note, only) : null;
  // "Nạp thẻ 100k MoMo" buys a phone card.
  const isEnd = reaches !== null && categoryIn(told, 'expense', categories) ? null : reaches;
  // Who has no other wallet got it from somewhere.
  const ends = only && isEnd !== null && wallets.length > 1 ? endsAt(only, isEnd, wallets) : null;
  const [source = null, receiver = null] = ends ?? [from?.id, moves ? to.id : null];
  const kind = moves || ends ? 'transfer' : received || isEnd ? 'income' : 'expense';
  // "Ngọc trả nợ" is money that comes back, "đi trả nợ" money that goes: which of them is for the person to say.
  const isOpen = foldForSearch(note).endsWith(' tra no') || isShared(foldForSearch(note));
  // In "rau 40k Đi chợ" the wallet's name is all that tells what was bought, in "lãi tiết kiệm 2tr" it tells whose interest.
  const asNamed = kind === 'expense' || isInterest ? categoryIn(subject, kind, categories) : null;
  const category = categoryIn(told, kind, categories) ?? asNamed;
  return {
    kind,
    amount: amount?.amount ?? null,
    date: date?.date ?? null,
    walletId: source,
    toWalletId: receiver,
    categoryId: kind === 'transfer' || isOpen ? null : category,
    tags: extractHashtags(text, tags),
    note,
  };
}
