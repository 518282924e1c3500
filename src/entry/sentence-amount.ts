import { CURRENCY_LIST } from '@/core/currencies';

/** Where something stands in the folded sentence. */
export type Found = { match: string; at: number };

export type FoundAmount = Found & {
  amount: number;
  /** Thousands, millions or billions were named: no number of the match is part of a date. */
  scaled: boolean;
};

type Form = {
  pattern: RegExp;
  /** What the groups of the pattern mean; null when it cannot be told. */
  amountOf: (...groups: (string | undefined)[]) => number | null;
};

/** "1.500" and "1,500" are 1500, "1,5" and "1.5" one and a half. */
function readNumber(text: string): number | null {
  if (/^[1-9]\d{0,2}(?:[., ]\d{3})+$/.test(text)) return Number(text.replace(/[., ]/g, ''));
  if (/^\d+(?:[.,]\d+)?$/.test(text)) return Number(text.replace(',', '.'));
  const [, whole, decimals] = /^(\d{1,3}([.,])\d{3}(?:\2\d{3})*)(?!\2)[.,]\d{1,2}$/.test(text)
    ? (/^(.+)[.,](\d+)$/.exec(text) ?? [])
    : [];
  return whole ? Number(`${whole.replace(/[.,]/g, '')}.${decimals}`) : null;
}

const start = String.raw`(?<!\d)(?<!\d[.,])`;
const number = String.raw`${start}(\d+(?:[.,]\d+)*)`;
const thousands = 'k|nghin|ngan';
const millions = 'trieu|tr|cu';
const billions = 'ty|ti';
const dong = 'dong|vnd|d';
/** After "2 triệu 5" these make the 5 a number of its own. */
const counted = 'nguoi|thang|ngay|tuan|dem|gio|lan|cai|phan|suat|ve|people|days|months';

/** "1 tỷ 200 triệu", "1 tỷ 2tr5" */
const billionsAndMillions: Form = {
  pattern: new RegExp(
    String.raw`${start}(\d+)\s*(?:${billions})\s*(\d{1,3})\s*(?:${millions})(?:\s*(\d{1,3})\s*(?:${thousands})\b|(\d{1,3})(?!\d)|\b)`,
  ),
  amountOf: (whole, more, thousand = '0', tail = '') =>
    Number(whole) * 1e9 + Number(more) * 1e6 + Number(thousand) * 1e3 + Number(tail.padEnd(6, '0')),
};

/** "2 triệu 500 nghìn", "2tr500k" */
const millionsAndThousands: Form = {
  pattern: new RegExp(String.raw`${start}(\d+)\s*(?:${millions})\s*(\d{1,3})\s*(?:${thousands})\b`),
  amountOf: (whole, more) => Number(whole) * 1e6 + Number(more) * 1e3,
};

/** "2tr5", "1 củ 250": a tail without a unit goes on with the digits of the number. */
const withTail = (unit: string, zeros: number): Form => ({
  pattern: new RegExp(
    String.raw`${start}(\d+)\s*(?:${unit})(?:(\d{1,3})|\s+(\d{1,3})(?!\s*(?:%|(?:${dong}|${counted})\b)))(?!\d|[.,/]\d)`,
  ),
  amountOf: (whole = '', glued, apart) => Number(whole + (glued ?? apart ?? '').padEnd(zeros, '0')),
});

/** "50k", "1,5 tỷ", "2 triệu rưỡi" */
const inUnits = (unit: string, size: number): Form => ({
  pattern: new RegExp(String.raw`${number}\s*(?:${unit})(?:${dong})?\b(?:\s*(ruoi)\b)?(?:\s*(?:${dong})\b)?`),
  amountOf(count = '', half) {
    const units = readNumber(count);
    return units === null ? null : Math.round((units + (half ? 0.5 : 0)) * size);
  },
});

const codes = CURRENCY_LIST.map(({ code }) => code.toLowerCase()).join('|');
const spacedGroups = String.raw`\d{1,3}(?:(?: \d{3}){2,}| 000)(?!\d|[.,]\d)`;
/** "5 trăm", "5万": a number in words and digits is not read by halves. Folded texts hold Korean in letters. */
const magnitude = String.raw`(?:tram|chuc|hundred)\b|[十百千万萬億亿]|만|천|억|백`.normalize('NFD');

/** "45,5", "150.000đ", "50 000"; digits glued to a word, as in "t2", belong to it. */
const bare: Form = {
  pattern: new RegExp(
    String.raw`${start}(?:(?<![a-z])|(?<=\b(?:${codes})))(${spacedGroups}|\d+(?:[.,]\d+)*)(?![.,]?\d)(?:\s*(${magnitude})|(?:\s*(?:${dong})|${codes})?\b)`,
  ),
  // Money has two decimals: "50.0000" and "1234.567" are slips of the finger.
  amountOf: (count = '', more) =>
    more || /^(?:0+|\d{4,})[.,]\d{3}$|[.,]\d{4,}$/.test(count) ? null : readNumber(count),
};

/** The first form that occurs anywhere decides. Units that also mean metres, people or bulbs come last. */
const forms: readonly Form[] = [
  billionsAndMillions,
  millionsAndThousands,
  withTail(millions, 6),
  withTail(billions, 9),
  inUnits(`${billions}|billion`, 1e9),
  inUnits('trieu|tr|million', 1e6),
  inUnits(`${thousands}|thousand`, 1e3),
  inUnits('b', 1e9),
  inUnits('cu|m', 1e6),
  inUnits('ng', 1e3),
  bare,
];

/** The amount that a folded sentence names. */
export function parseAmount(sentence: string): FoundAmount | null {
  for (const form of forms) {
    const found = form.pattern.exec(sentence);
    if (!found) continue;
    const [match, ...groups] = found;
    const amount = form.amountOf(...groups);
    if (!amount || !Number.isFinite(amount)) return null;
    return { amount, match, at: found.index, scaled: form !== bare };
  }
  return null;
}
