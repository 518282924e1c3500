import { BILLIONS, MILLIONS } from '@/core/amount-units';
import { currencyMeta } from '@/core/currencies';
import { LARGEST_AMOUNT } from '@/core/exact';

import { CURRENCY_AFTER, currencyBeside } from './sentence-currency';
import {
  type FoundAmount,
  forms,
  inMillions,
  inThousands,
  isCounted,
  numerals,
  pieces,
  plainNumbers,
} from './sentence-numbers';
import { blot, type Found } from './sentence-typed';

// The amount that a sentence names. Where it may be another one, it stays open.

const digitWords = `${numerals.join('|')}|bon|muoi|one|two|three|four|five|six|seven|eight|nine|ten`;
const sizes = 'tram|muoi|nghin|ngan(?! hang)|trieu|ty|hundred|thousand|million|billion';
/** "hai trăm" before "50 nghìn", "5 dollars" before "50 cents", "2 x", "2 suất x" or "4h x" before "50k" */
const goesOnBefore = new RegExp(
  String.raw`(?:\d|\b(?:${digitWords})) ?(?:${sizes}) ?$|\d${CURRENCY_AFTER} ?$|\d(?: ?[x*×+] ?)?$|\d[^\d]* [x*×] ?$`,
);
/** "200.000" after "1 triệu", "半" after "12块"; "2 người" after "50k" are two people. */
const goesOnAfter = new RegExp(
  String.raw`^半|^\s*(?:[x*×+] ?\d|ruoi\b|le \d|khong tram\b|(?!0\d{3}|20[1-4]\d\b)(?:\d{3,}|\d+[.,]\d|\d{1,2}(?=\s*(?:$|[,.;!?]|(?:k|tr|${sizes})\b)|${CURRENCY_AFTER}))|(?:(?:${digitWords}) )?(?:${sizes}|chuc)\b)`,
);

/** What has a number for its name. */
const numbered = String.raw`\b(?:(?:thang|quy|tuan|buoi|lan|dot|mui)(?: thu)?|quan|tang|phong|lop|tap|ky|so|m[uo]ng) `;
/** "12 500k" may be groups of one number, "quận 7 50k", "tháng 11 850k", "đợt 2 300tr" and "mùng 1 500k" are none. */
const groupBefore = new RegExp(String.raw`(?<![\w.,:/-]|${numbered})[1-9]\d{0,2} $`);

/** In "tesco 30 with £5 voucher" it is open what was paid. */
const isReduction = (sentence: string, { at, match }: Found) =>
  /^ (?:off|discount|coupon|voucher)\b/.test(sentence.slice(at + match.length)) &&
  /\d/.test(sentence.slice(0, at) + sentence.slice(at + match.length));

const rate = new RegExp(
  [
    String.raw`^ (?:chia|split) \d`,
    String.raw`^ ?\/ ?(?:\d|(?:${pieces}|ng|ky|person|pp|gal|lb|dem|night|ngay|day|h|hr|hour|gio|tieng)\b)`,
    String.raw`^ (?:(?!1 )\d{1,2} ?|(?:${numerals.slice(1).join('|')}) )(?:(?!nguoi|lit)(?:${pieces})|ky|coc|to|bat|dia|o|goi|bich|trai|luot|lan|tickets|pints)\b`,
  ].join('|'),
);
/** So it is in "lẩu 600k/4", "làm thêm 25k/h 4h" and "gas $3.49/gal 42"; "trà sữa 35k 2 ly" may tell the price of one or of both. */
const isRate = (sentence: string, { at, match, isPrice }: FoundAmount) =>
  isPrice && rate.test(sentence.slice(at + match.length));

const ofEach = new RegExp(
  String.raw`\bmoi (?:${pieces}) \||(?<=\d ([a-z_]+) )moi \1 \||\| (?:each|apiece|per person|(?:moi|mot|1) (?:${pieces}))\b`,
);
/** "Tháng 12", "t12" and "lớp 10A" are no count. */
const howMany = new RegExp(String.raw`(?<!${numbered})\b\d+\b`);

/** And in "3 áo mỗi cái 200k", "5 cháu mỗi cháu 100k" and "2 tickets 15 each", where a number tells how many there were. */
function isForEach(sentence: string, { at, match }: Found): boolean {
  const rest = `${sentence.slice(0, at)}|${sentence.slice(at + match.length)}`;
  return ofEach.test(rest) && howMany.test(rest.replace(ofEach, ''));
}

/** "1 triệu sáu học phí" may have a digit more, "20 triệu sau thuế" and "2 triệu hai vợ chồng" have none. */
const digitAfter = new RegExp(
  String.raw`trieu\| (?:hai|ba|sau|bay|tam|chin) (?!(?:${pieces}|gio|dem|ngay|tuan|thang|quy|nam|lan|chieu|phong|dua|vo|me|ma|con|chau|thue|khi|tet|giam)\b)[a-z_]`,
);

/** Whether the match is but a part of a longer number. */
function isPart(sentence: string, { at, match }: Found): boolean {
  const before = sentence.slice(0, at);
  const after = sentence.slice(at + match.length);
  const isGroup = /^\d{3}(?!\d)/.test(match) && groupBefore.test(before);
  return (
    isGroup || goesOnBefore.test(before) || goesOnAfter.test(after) || digitAfter.test(`${match}|${after}`)
  );
}

/** "Gửi mẹ 5 triệu" are đồng, also for who reckons in dollars. */
const inDong = new RegExp(String.raw`\d ?(?:${MILLIONS}|${BILLIONS})(?![a-z])`);

/** The find with the currency beside it; its amount stays open where it may mean another one. */
function inCurrency(sentence: string, found: FoundAmount, currency?: string): FoundAmount {
  const beside = currencyBeside(sentence, found.at, found.at + found.match.length);
  const { ahead = '', behind = '', small = false } = beside ?? {};
  const amount = small ? found.amount / 100 : found.amount;
  const whole = { ...found, amount, at: found.at - ahead.length, match: ahead + found.match + behind };
  const hasCents = currency !== undefined && currencyMeta(currency).decimals > 0;
  const foreign = beside
    ? currency !== undefined && !beside.codes.some((code) => code === currency)
    : hasCents && inDong.test(found.match);
  const isCut = currency && !hasCents && !Number.isInteger(amount);
  // Nothing costs less than 100 won.
  const isSmall = currency === 'KRW' && amount < 100;
  const fits = amount > 0 && amount <= LARGEST_AMOUNT && !foreign && !isCut && !isSmall;
  const isOpen = [isPart, isReduction, isRate, isForEach].some((leavesOpen) => leavesOpen(sentence, whole));
  return fits && !isOpen ? whole : { ...whole, amount: Number.NaN, foreign };
}

/** "4k tv 450", "10k registration 60": where prices are plain numbers, the one at the end may be it. */
const endsWithPrice = new RegExp(
  String.raw`^\|+ (?:[a-z]+ )+(?<!${numbered}|\bfor )(?!20[1-4]\d$)\d+(?:[.,]\d+)?$`,
);

/**
 * Whether another price stands beside one with a unit: "áo 1tr2 giày 500k", "học phí 3tr sách 250.000". In "tivi 4k 12tr"
 * it would make no difference, "stk 19034567890 500k" names but one, and "1 ti rau 10k" may be a bit ("tí") of it.
 */
function hasAnother(sentence: string, found: FoundAmount, currency?: string): boolean {
  const rest = blot(sentence, [found]);
  if (currency && currency !== 'VND' && endsWithPrice.test(rest)) return true;
  const plain = plainNumbers(rest).filter(({ match }) => /[., ]\d{3}$/.test(match));
  return [inMillions(rest), inThousands(rest), ...plain].some(
    (other) => other && (found.amount >= 1e9 || !(other.amount < found.amount / 100)),
  );
}

/** The amount that a folded sentence names, for a household that reckons in `currency`. */
export function parseAmount(sentence: string, currency?: string): FoundAmount | null {
  for (const form of forms) {
    const found = form(sentence, currency);
    if (!found) continue;
    const isOpen = found.isPrice && hasAnother(sentence, found, currency);
    return inCurrency(sentence, isOpen ? { ...found, amount: Number.NaN } : found, currency);
  }
  return null;
}

const noPriceBefore = new RegExp(String.raw`(?:${numbered}|\b(?:ngay|thu|day|room|class) )$`);

/** The 30 in "ăn sáng 30", which most likely means thousands of đồng; "lớp 10", "12/3" and "2 vé" name no price. */
export function fewDongIn(sentence: string): string | null {
  const [only, other] = plainNumbers(sentence).filter((found) => !isCounted(sentence, found));
  if (!only || other || only.isPrice || !/^[1-9]\d{0,2}$/.test(only.match)) return null;
  const isOther = noPriceBefore.test(sentence.slice(0, only.at));
  return isOther || /^[/-]/.test(sentence.slice(only.at + only.match.length)) ? null : only.match;
}
