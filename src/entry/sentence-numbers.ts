import { BILLIONS, MILLIONS, THOUSANDS } from '@/core/amount-units';

import { CURRENCY_AFTER, currencyBeside } from './sentence-currency';
import type { Found } from './sentence-typed';

// The ways in which people write an amount, in the folded form of sentences.

export type FoundAmount = Found & {
  /** NaN stands for one that is there but cannot be told. */
  amount: number;
  /** Thousands, millions, billions or a currency are named with it: no number of the match is part of a date. */
  isPrice: boolean;
  /** Named in another currency than the household's. */
  foreign?: boolean;
};

type Form = (sentence: string, currency?: string) => FoundAmount | null;

/** "1.500" and "1,500" are 1500, "1,5" and "1.5" one and a half. */
function readNumber(text: string): number {
  if (/^[1-9]\d{0,2}(?:[., ]\d{3})+$/.test(text)) return Number(text.replace(/[., ]/g, ''));
  const grouped = /^(\d{1,3}([.,])\d{3}(?:\2\d{3})*)(?!\2)[.,](\d{1,2})$/.exec(text);
  if (grouped) return Number(`${grouped[1]?.replace(/[.,]/g, '')}.${grouped[3]}`);
  return /^\d+(?:[.,]\d+)?$/.test(text) ? Number(text.replace(',', '.')) : Number.NaN;
}

const signs = '$€£¥₩₫';
// A 401(k) is an American pension; in "ăn trưa 401k" it is a price.
const pension = String.raw`401 ?(?:\(k\)|k(?= (?:contribution|contrib|deposit|match|plan|withdrawal|loan)\b)|(?<=\b(?:my|to|in|into|from) 401 ?)k\b)`;
// Of ".50" the point may be a slip or mean half: better no amount than one a hundred times too large.
const start = String.raw`(?<!\d)(?<!\d[.,])(?<!(?:^|[\s${signs}])\.)(?!${pension})`;
const number = String.raw`\d+(?:[.,]\d+)*`;
// Of the last word: "2 ti vi" are two television sets.
const billions = String.raw`${BILLIONS}(?! vi\b)`;
const dong = 'dong|vnd|d';
export const pieces = 'nguoi|cai|chiec|doi|cap|phan|suat|ve|ly|chai|lon|hop|thung|bao|kg|lit';
/**
 * After "2 triệu 5" these make the 5 a number of its own, as in "2 triệu 5 ngày trước"; "2 triệu 5 tháng trước" is 2.5 million.
 * "28 tết" is one of the last days before the lunar new year.
 */
const counted = String.raw`${pieces}|(?:con|chi)(?=\s*$)|lan|phong|people|tickets|nights|days|weeks|months|(?:ngay|hom|bua)(?= truoc)|(?<=(?:2\d|30) )tet|(?:thang|ngay|tuan|dem|gio)(?! (?:qua|truoc|nay|mai|mot|kia|\d+\b(?! dem)))`;

/** "Trà sữa 35k, bánh mì 20k" and "500k giảm 50k" name no amount: which one, or what they make together, is open. */
function single<A extends FoundAmount>([first, ...others]: readonly A[]): A | null {
  return first && others.length > 0 ? { ...first, amount: Number.NaN } : (first ?? null);
}

function scaled(pattern: string, amountOf: (...groups: (string | undefined)[]) => number): Form {
  const expression = new RegExp(start + pattern, 'g');
  return (sentence) =>
    single(
      Array.from(sentence.matchAll(expression), (found) => {
        const [match, ...groups] = found;
        return { amount: amountOf(...groups), match, at: found.index, isPrice: true };
      }),
    );
}

/** "1 tỷ 200 triệu", "1 tỷ 2tr5" */
const billionsAndMillions = scaled(
  String.raw`(\d+)\s*(?:${billions})\s*(\d{1,3})\s*(?:${MILLIONS})(?:\s*(\d{1,3})\s*(?:${THOUSANDS})\b|(\d{1,3})(?!\d)|\b)`,
  (billion, million, thousand = '0', tail = '') =>
    Number(billion) * 1e9 + Number(million) * 1e6 + Number(thousand) * 1e3 + Number(tail.padEnd(6, '0')),
);

/** "2 triệu 500 nghìn", "2tr500k" */
const millionsAndThousands = scaled(
  String.raw`(\d+)\s*(?:${MILLIONS})\s*(\d{1,3})\s*(?:${THOUSANDS})\b`,
  (million, thousand) => Number(million) * 1e6 + Number(thousand) * 1e3,
);

/** "3 trăm nghìn", "2 triệu 3 trăm 50 nghìn" */
const hundredThousands = scaled(
  String.raw`(?:(\d+)\s*(?:${MILLIONS})\s*)?(\d)\s*tram(?:\s*(\d{1,2}))?\s*(?:${THOUSANDS})\b`,
  (million = '0', hundred = '0', thousand = '0') =>
    Number(million) * 1e6 + Number(hundred) * 1e5 + Number(thousand) * 1e3,
);

/** "1 triệu 2 trăm": said so, the thousands go without saying. */
const millionsAndHundreds = scaled(
  String.raw`(\d+)\s*(?:${MILLIONS})\s*(\d)\s*tram\b(?! \d chuc)(?:\s*(ruoi)\b)?`,
  (million, hundred, half) => Number(million) * 1e6 + (Number(hundred) + (half ? 0.5 : 0)) * 1e5,
);

/** From one to nine. */
export const numerals = ['mot', 'hai', 'ba', 'tu', 'nam', 'sau', 'bay', 'tam', 'chin'];

/** "2 triệu tư", "1 triệu hai tiền điện": the word that ends a phrase is the next digit. */
const withNumeral = (unit: string, tenth: number) =>
  scaled(
    String.raw`(\d+)\s*(?:${unit})\s+(${numerals.join('|')})\b(?=\s*(?:[,.;!?|]|(?:bang|(?:hom|ngay)(?! truoc)|qua|tien(?! (?:mat|tiet|luong))|thang (?:\d+|nay)|di|mua|an|va|voi|cho(?! *$))\b|$))`,
    (whole, numeral = '') => (Number(whole) * 10 + numerals.indexOf(numeral) + 1) * tenth,
  );

/**
 * "3tr 2 ký", "3tr 2 chiều", "15tr 2 tuần trước" and "9tr 55 inch" may go on with the digits of the number or tell how many
 * there were. Nobody buys 350 of something in "2tr 350 trái cây".
 */
const mayCount = [
  'ky|ki|lang|bich|goi|bo|mon|buoi|chuyen|cuon|cay|trai|dua|khach(?! san)|sao|nam(?! ngoai)|mui|mam|met|rang|inch',
  String.raw`(?<=tr \d )tuan truoc|(?:chau|ban|tieng|chieu)(?=\s*$)|(?<= 2 )(?:vo chong|(?:me|cha) con|anh em)`,
].join('|');

/** "2tr5", "1 củ 250": a tail without a unit goes on with the digits of the number. */
const withTail = (unit: string, zeros: number) =>
  scaled(
    String.raw`(\d+)\s*(?:${unit})(?:(\d{1,3})|\s+(\d{1,3})\b(?!\s*(?:%|(?:${dong}|${counted})\b))(?:(?= (${mayCount})\b)|))(?!\d|[.,/:-]\d)`,
    (whole = '', glued, apart = '', noun) =>
      noun && apart.length < 3 ? Number.NaN : Number(whole + (glued ?? apart).padEnd(zeros, '0')),
  );

/** "12k5" */
const thousandsWithTail = scaled(
  String.raw`(\d+)(?:${THOUSANDS})(\d{1,3})(?![\w/:]|[.,]\d)`,
  (whole = '', tail = '') => Number(whole + tail.padEnd(3, '0')),
);

const british = new RegExp(String.raw`${start}(?:(\d{1,2})p|(?:(\d) |an? )?\b(tenner|fiver)s?)\b`, 'g');

/** "A tenner", "2 fivers", "80p": nobody says so of other money. */
function inBritish(sentence: string, currency?: string): FoundAmount | null {
  if (currency !== 'GBP') return null;
  // Among several matches the phones' engine forgets the names of groups.
  const said = Array.from(sentence.matchAll(british), (found) => {
    const [match, pence, count = '1', note] = found;
    const amount = pence ? Number(pence) / 100 : Number(count) * (note === 'tenner' ? 10 : 5);
    return { amount, match, at: found.index, isPrice: true };
  });
  // In "aldi 42.10 50p bag" there are two prices.
  return said.length > 0
    ? single([...said, ...plainNumbers(sentence).filter(({ isPrice, isLong }) => isPrice || isLong)])
    : null;
}

/** "Lunch 12 M&S" was bought in a shop, and who enters a "10k run" pays less. */
const noUnit = String.raw`&| & [a-z]\b| (?:run|race)\b`;
/** "11,189tr" is hardly eleven billion, though "1.500 triệu" is one and a half: better no amount than a thousandfold one. */
const isGroupOrPart = (count: string, size: number) => size > 1e3 && /^[1-9]\d{0,2}[.,]\d{3}$/.test(count);

/** "50k", "1,5 tỷ", "2 triệu rưỡi" */
const inUnits = (unit: string, size: number) =>
  scaled(
    String.raw`(${number})\s*(?:${unit})(?!${noUnit})(?=(?:${dong})?\b)(?:\s*(ruoi)\b)?`,
    (count = '', half) =>
      isGroupOrPart(count, size) ? Number.NaN : Math.round((readNumber(count) + (half ? 0.5 : 0)) * size),
  );

const spacedGroups = String.raw`\d{1,3}(?:(?: \d{3}){2,}| 000| \d{3}(?=\s*(?:${dong})\b))(?!\d|[.,]\d)`;
/** "5 trăm", "5 lakh", "5万", "5毛": a number of digits and words is not read by halves. */
const magnitudes = String.raw`(?:tram|chuc(?!.* \d)|hundred|lakhs?|lacs?|crores?)\b|[十百千万萬億亿毛角毫]|만|천|억|백`;
/** "19:30", "20%" and "7-Eleven" */
const noMoney = {
  before: String.raw`(?!(?<=\d:)\d\d(?!\d))`,
  after: String.raw`:\d\d(?!\d)|\s*%|[ -]eleven\b`,
};
/**
 * Digits glued to a word belong to it, as in "t2", and "0912345678" is a telephone. Folding takes Korean letters
 * apart, so the pattern does too.
 */
const plainNumber = new RegExp(
  String.raw`${start}(?<!\w[/-])${noMoney.before}(?:(?<![a-z_])|(?<=\b(?:vnd|usd|eur|gbp|jpy|krw)))(?!0\d{3})(${spacedGroups}|${number})(?![.,]?\d|${noMoney.after})(?:\s*(${magnitudes})|(?=${CURRENCY_AFTER})|\b)`.normalize(
    'NFD',
  ),
  'g',
);
const measures = 'lbs?|oz|pack|pk|ct|inch|piece|gallons|lit(?:re|er)s|hours?|hrs?|min(?:ute)?s?';
const countedAfter = new RegExp(String.raw`^\s*(?:${counted}|${measures})\b`);
/** "£28", "28.50" and "45.000" are paid, whatever follows. */
const money = new RegExp(String.raw`^[${signs}]|\d{4}|\d[., ]\d\d`);
/** "50k 2 người", "10 lbs chicken" and "9.50 for 2 coffees". */
export const isCounted = (sentence: string, { at, match }: Found) =>
  !money.test(sentence.slice(Math.max(0, at - 1), at + match.length)) &&
  (countedAfter.test(sentence.slice(at + match.length)) || /\.\d\d for $/.test(sentence.slice(0, at)));

type PlainNumber = FoundAmount & { isLong: boolean };

export function plainNumbers(sentence: string): PlainNumber[] {
  return Array.from(sentence.matchAll(plainNumber), ({ 0: match, 1: count = '', 2: more, index }) => {
    // Money has two decimals: "50.0000" and "1234.567" are slips of the finger.
    const isSlip = /^(?:0+|\d{4,})[.,]\d{3}$|[.,]\d{4,}$/.test(count);
    return {
      amount: more || isSlip ? Number.NaN : readNumber(count),
      match,
      at: index,
      isPrice: more !== undefined || currencyBeside(sentence, index, index + match.length) !== null,
      isLong: /\d{4}|[., ]\d{3}|[.,]\d\d$/.test(count),
    };
  });
}

const isYear = ({ match }: Found) => /^20[1-4]\d$/.test(match);

/** How many there were of what was paid: "1 coffee", "20 chicken wings", "lunch for 2"; "45 dinner" is a price. */
const countBefore =
  /^(?!\d+ (?:at|from|with|by|on|for|off) )(?:(?:\d|1[0-2]) [a-z]\D*|\d\d (?:[a-z]+ )?[a-z]+s(?: at \D*|\W*))$|\bfor [2-6] $/;
/** "2 coffees 9.50 Costa": beside cents so few are no price, whatever follows. */
const fewBefore = /^(?:1|[2-6] \D*[a-z]{3}s) |\bfor [2-6] $/;
/** "1 coffee 4.50 at the zoo": where, how and for whom it was paid is nothing else that was bought. */
const endsAfter =
  /^[^a-z]*(?:$|(?:at|from|with|by|on(?! [a-z])|on my|for (?:me|my|mum|mom|dad|the)|(?:in )?cash|card|debit|visa|amex)\b)/;

/** "8 uber tip 2.00" names two prices, "2 pizzas 30 with tip" one. */
const tipApart = /(?<!\b(?:with|and|incl) )\btip\b/;

/** The price in "2 coffees 9.50". */
function afterCount(sentence: string, [count, price, other]: readonly PlainNumber[]): PlainNumber | null {
  if (!count || !price || other || tipApart.test(sentence)) return null;
  // The day before it is blotted out.
  const before = sentence.slice(0, price.at).replace(/^[| ]*(?:(?:bought|got|mua) )?/, '');
  const isLast = endsAfter.test(sentence.slice(price.at + price.match.length));
  // Less than the count are the cents in "12 eggs 3.49", but not those in "12 lunch, parking 3.50".
  const isPrice = isLast
    ? price.amount > count.amount || (price.isLong && /[a-z]{3}s\b/.test(before))
    : price.isLong && fewBefore.test(before);
  return isPrice && countBefore.test(before) ? price : null;
}

/** The only number that can be meant: "ăn sáng 30" means thousands of đồng, "2 vé" are tickets, 2025 is a year. */
function onlyNumber(sentence: string, currency?: string): PlainNumber | null {
  const likely = plainNumbers(sentence).filter(
    (found) => !isCounted(sentence, found) && !(currency === 'VND' && (found.amount < 1000 || isYear(found))),
  );
  const amounts = likely.length > 1 ? likely.filter((found) => !isYear(found)) : likely;
  return afterCount(sentence, amounts) ?? single(amounts);
}

const tailAfterTenThousands = withTail('man|van', 4);
const tenThousands = inUnits('man|van', 1e4);

/** "6 man", "25 vạn yên", "6 man 5": so Vietnamese count yen and won. */
function inTenThousands(sentence: string, currency?: string): FoundAmount | null {
  if (currency !== 'JPY' && currency !== 'KRW') return null;
  return tailAfterTenThousands(sentence) ?? tenThousands(sentence);
}

export const inMillions = inUnits('trieu|tr|mil|million', 1e6);
export const inThousands = inUnits(`${THOUSANDS}|thousand`, 1e3);

/** The first one that occurs anywhere decides. */
export const forms: readonly Form[] = [
  billionsAndMillions,
  hundredThousands,
  millionsAndHundreds,
  millionsAndThousands,
  withTail(MILLIONS, 6),
  withTail(billions, 9),
  withNumeral(MILLIONS, 1e5),
  withNumeral(billions, 1e8),
  inUnits(`${billions}|billion`, 1e9),
  inMillions,
  inThousands,
  thousandsWithTail,
  inBritish,
  // In "12usd 3 people" the 3 has a currency before it.
  (sentence) =>
    single(plainNumbers(sentence).filter((found) => found.isPrice && !isCounted(sentence, found))),
  // "2 ly trà sữa 60.000"
  (sentence, currency) => {
    const only = onlyNumber(sentence, currency);
    return only?.isLong && !isYear(only) ? only : null;
  },
  inTenThousands,
  // Units that also mean bulbs, metres or people; in "h1b lawyer 900" there is none.
  inUnits(String.raw`(?<![a-z]\d)b`, 1e9),
  inUnits('cu|m', 1e6),
  inUnits('xi', 1e5),
  inUnits('ng', 1e3),
  onlyNumber,
];
