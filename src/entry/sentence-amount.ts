import { CURRENCY_LIST } from '@/core/currencies';
import { LARGEST_AMOUNT } from '@/core/exact';

/** Where something stands in the folded sentence. */
export type Found = { match: string; at: number };

export type FoundAmount = Found & {
  amount: number;
  /** Thousands, millions or billions were named: no number of the match is part of a date. */
  scaled: boolean;
};

/** NaN stands for an amount that is there but cannot be told. */
type Form = (sentence: string) => FoundAmount | null;

/** "1.500" and "1,500" are 1500, "1,5" and "1.5" one and a half. */
function readNumber(text: string): number {
  if (/^[1-9]\d{0,2}(?:[., ]\d{3})+$/.test(text)) return Number(text.replace(/[., ]/g, ''));
  const grouped = /^(\d{1,3}([.,])\d{3}(?:\2\d{3})*)(?!\2)[.,](\d{1,2})$/.exec(text);
  if (grouped) return Number(`${grouped[1]?.replace(/[.,]/g, '')}.${grouped[3]}`);
  return /^\d+(?:[.,]\d+)?$/.test(text) ? Number(text.replace(',', '.')) : Number.NaN;
}

const signs = '$€£¥₩₫';
// Of ".50" the point may be a slip or mean half: better no amount than one a hundred times too large.
const start = String.raw`(?<!\d)(?<!\d[.,])(?<!(?:^|[\s${signs}])\.)`;
const number = String.raw`\d+(?:[.,]\d+)*`;
const thousands = 'k|nghin|ngan';
const millions = 'trieu|tr|cu';
// "2 ti vi" are two television sets.
const billions = String.raw`ty|ti(?! vi\b)`;
const dong = 'dong|vnd|d';
/** After "2 triệu 5" these make the 5 a number of its own; "2 triệu 5 tháng trước" is still 2.5 million. */
const counted = String.raw`nguoi|cai|lan|phan|suat|ve|ly|chai|hop|kg|lit|people|tickets|days|months|(?:thang|ngay|tuan|dem|gio)(?! (?:qua|truoc|nay|\d))`;

function scaled(pattern: string, amountOf: (...groups: (string | undefined)[]) => number): Form {
  const expression = new RegExp(start + pattern);
  return (sentence) => {
    const found = expression.exec(sentence);
    if (!found) return null;
    const [match, ...groups] = found;
    return { amount: amountOf(...groups), match, at: found.index, scaled: true };
  };
}

/** "1 tỷ 200 triệu", "1 tỷ 2tr5" */
const billionsAndMillions = scaled(
  String.raw`(\d+)\s*(?:${billions})\s*(\d{1,3})\s*(?:${millions})(?:\s*(\d{1,3})\s*(?:${thousands})\b|(\d{1,3})(?!\d)|\b)`,
  (billion, million, thousand = '0', tail = '') =>
    Number(billion) * 1e9 + Number(million) * 1e6 + Number(thousand) * 1e3 + Number(tail.padEnd(6, '0')),
);

/** "2 triệu 500 nghìn", "2tr500k" */
const millionsAndThousands = scaled(
  String.raw`(\d+)\s*(?:${millions})\s*(\d{1,3})\s*(?:${thousands})\b`,
  (million, thousand) => Number(million) * 1e6 + Number(thousand) * 1e3,
);

/** "3 trăm nghìn", "2 triệu 3 trăm 50 nghìn" */
const hundredThousands = scaled(
  String.raw`(?:(\d+)\s*(?:${millions})\s*)?(\d)\s*tram(?:\s*(\d{1,2}))?\s*(?:${thousands})\b`,
  (million = '0', hundred = '0', thousand = '0') =>
    Number(million) * 1e6 + Number(hundred) * 1e5 + Number(thousand) * 1e3,
);

const numerals = ['mot', 'hai', 'ba', 'tu', 'nam', 'sau', 'bay', 'tam', 'chin'];

/** "2 triệu tư": the word that ends a phrase is the next digit. */
const withNumeral = (unit: string, tenth: number) =>
  scaled(
    String.raw`(\d+)\s*(?:${unit})\s+(${numerals.join('|')})(?=\s*(?:[,.;!?]|$))`,
    (whole, numeral = '') => (Number(whole) * 10 + numerals.indexOf(numeral) + 1) * tenth,
  );

/** "2tr5", "1 củ 250": a tail without a unit goes on with the digits of the number. */
const withTail = (unit: string, zeros: number) =>
  scaled(
    String.raw`(\d+)\s*(?:${unit})(?:(\d{1,3})|\s+(\d{1,3})\b(?!\s*(?:%|(?:${dong}|${counted})\b)))(?!\d|[.,/:]\d)`,
    (whole = '', glued, apart) => Number(whole + (glued ?? apart ?? '').padEnd(zeros, '0')),
  );

/** "50k", "1,5 tỷ", "2 triệu rưỡi" */
const inUnits = (unit: string, size: number) =>
  scaled(
    String.raw`(${number})\s*(?:${unit})(?:${dong})?\b(?:\s*(ruoi)\b)?(?:\s*(?:${dong})\b)?`,
    (count = '', half) => Math.round((readNumber(count) + (half ? 0.5 : 0)) * size),
  );

const codes = CURRENCY_LIST.map(({ code }) => code.toLowerCase()).join('|');
const spacedGroups = String.raw`\d{1,3}(?:(?: \d{3}){2,}| 000| \d{3}(?=\s*(?:${dong})\b| ?[${signs}](?!\d)))(?!\d|[.,]\d)`;
/** "5 trăm", "5万": a number of digits and words is not read by halves. */
const magnitudes = String.raw`(?:tram|chuc|hundred)\b|[十百千万萬億亿]|만|천|억|백`;
// "iphone 15 $999": the sign belongs to the number after it.
const currencies = String.raw`(?:dong|${codes})\b|[${signs}円元](?!\d)|원`;
/** "19:30" and "20%" */
const noMoney = { before: String.raw`(?!(?<=\d:)\d\d(?!\d))`, after: String.raw`:\d\d(?!\d)|\s*%` };
/**
 * Digits glued to a word belong to it, as in "t2", and "0912345678" is a telephone. Folding takes Korean letters
 * apart, so the pattern does too.
 */
const plainNumber = new RegExp(
  String.raw`${start}(?<!\w\/)${noMoney.before}(?:(?<![a-z_])|(?<=\b(?:${codes})))(?!0\d{3})(${spacedGroups}|${number})(?![.,]?\d|${noMoney.after})(?:\s*(${magnitudes})|\s*(${currencies})|(?:\s*d)?\b)`.normalize(
    'NFD',
  ),
  'g',
);
const currencyBefore = new RegExp(String.raw`(?:[${signs}]|\b(?:${codes})) ?$`);
const countedAfter = new RegExp(String.raw`^\s*(?:${counted})\b`);

/** `isCount`: "2 vé 30" */
type PlainNumber = FoundAmount & { isPrice: boolean; isCount: boolean };

function plainNumbers(sentence: string): PlainNumber[] {
  return Array.from(
    sentence.matchAll(plainNumber),
    ({ 0: match, 1: count = '', 2: more, 3: currency, index }) => {
      const before = sentence.slice(Math.max(0, index - 5), index);
      const isYear = /^20[1-4]\d$/.test(count);
      const isLong = !isYear && /\d{4}|[., ]\d{3}|[.,]\d\d$/.test(count) && !/\w[-/]$/.test(before);
      // Money has two decimals: "50.0000" and "1234.567" are slips of the finger.
      const isSlip = /^(?:0+|\d{4,})[.,]\d{3}$|[.,]\d{4,}$/.test(count);
      return {
        amount: more || isSlip ? Number.NaN : readNumber(count),
        match,
        at: index,
        scaled: false,
        isPrice: Boolean(more ?? currency) || currencyBefore.test(before) || /\d\d ?d$/.test(match) || isLong,
        isCount: countedAfter.test(sentence.slice(index + match.length)),
      };
    },
  );
}

/** The first form that occurs anywhere decides. */
const forms: readonly Form[] = [
  billionsAndMillions,
  hundredThousands,
  millionsAndThousands,
  withTail(millions, 6),
  withTail(billions, 9),
  withNumeral(millions, 1e5),
  withNumeral(billions, 1e8),
  inUnits(`${billions}|billion`, 1e9),
  inUnits('trieu|tr|million', 1e6),
  inUnits(`${thousands}|thousand`, 1e3),
  // "2 ly trà sữa 60.000"
  (sentence) => plainNumbers(sentence).find(({ isPrice }) => isPrice) ?? null,
  // Units that also mean bulbs, metres or people
  inUnits('b', 1e9),
  inUnits('cu|m', 1e6),
  inUnits('ng', 1e3),
  (sentence) => {
    const numbers = plainNumbers(sentence);
    return numbers.find(({ isCount }) => !isCount) ?? numbers[0] ?? null;
  },
];

/** The amount that a folded sentence names. */
export function parseAmount(sentence: string): FoundAmount | null {
  for (const form of forms) {
    const found = form(sentence);
    if (found) return found.amount > 0 && found.amount <= LARGEST_AMOUNT ? found : null;
  }
  return null;
}
