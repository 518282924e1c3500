import type { CurrencyCode } from '@/core/currencies';

// What people call a currency beside an amount, in the folded form of sentences.

const dollars = ['USD', 'AUD', 'CAD', 'HKD', 'SGD'] as const satisfies readonly CurrencyCode[];

type Called = {
  /** Stand on either side of a number. */
  signs?: string;
  /** Stand only after it: "won 50 in the lottery" is no price. */
  words?: string;
  codes: readonly CurrencyCode[];
  /** Of which a hundred make one. */
  small?: boolean;
};

/** "3000엔진오일" is oil for an engine, "ドンキ" a shop. */
const ends = String.raw`(?![\u1100-\u11ff\u30a0-\u30ff])`;

const currencies: readonly Called[] = [
  {
    signs: 'vnd|₫',
    // "3d" is no price, and "101동" the number of a house.
    words: String.raw`dong|(?<!(?<!\d)\d ?)d|(?:越南)?盾|ドン${ends}|(?<!(?<![\d.,])\d{1,3} ?)동${ends}`,
    codes: ['VND'],
  },
  { signs: String.raw`usd|us\$`, words: '美元|美金|米ドル', codes: ['USD'] },
  { signs: String.raw`aud|au?\$`, words: '澳元|豪ドル', codes: ['AUD'] },
  { signs: String.raw`cad|ca?\$`, words: '加元', codes: ['CAD'] },
  { signs: String.raw`hkd|hk\$`, words: '蚊|港元|港币|港幣|香港ドル|홍콩달러', codes: ['HKD'] },
  { signs: String.raw`sgd|sg?\$`, words: '新币|新幣|坡币', codes: ['SGD'] },
  { signs: String.raw`\$`, words: 'dollars?(?: la)?|do la|bucks?|ドル|달러', codes: dollars },
  { signs: 'eur|€', words: 'euros?|欧元|歐元|ユーロ|유로', codes: ['EUR'] },
  { signs: 'gbp|£', words: 'pounds?|quid|bang anh|英镑|英鎊|ポンド|파운드', codes: ['GBP'] },
  // "1月5日元町" is a day and a place.
  { signs: 'jpy', words: String.raw`yen|円|(?<!月\d\d?)日元|日圆|日圓|日币|日幣|엔${ends}`, codes: ['JPY'] },
  { signs: '¥', codes: ['JPY', 'CNY'] },
  { signs: 'cny|rmb', words: 'yuan|te|块钱?|人民币|人民幣|위안', codes: ['CNY'] },
  { words: '元', codes: ['CNY', 'HKD'] },
  { signs: 'krw|₩', words: 'won|원|韩元|韓元|韩币|韓幣|韓圜|ウォン', codes: ['KRW'] },
  { words: 'cents?|¢', codes: [...dollars, 'EUR'], small: true },
  { words: 'pence|penny', codes: ['GBP'], small: true },
  // Met on travels; no household reckons in them.
  {
    signs: String.raw`thb|฿|lak|khr|myr|rm|idr|rp|php|inr|twd|ntd|nt\$|chf|nzd|dkk|sek|nok|pln|czk|huf|aed|rs|₹|₺`,
    // Many Vietnamese write "bath". Few baths cost thousands.
    words: String.raw`baht|(?<=\d[.,]?\d{3} ?)bath|kip|riels?|ringgit|rupiah|dai te|pesos?|rupees?|francs?|kr|kron(?:a|e|er|or)|zloty|zł|koruna?|kc|forints?|lira|dirhams?|泰铢|泰銖|バーツ|바트|台币|台幣|新台币|新台幣|台湾ドル|대만달러`,
    codes: [],
  },
];

/** Folding takes Korean letters apart. */
const anyOf = (names: readonly (string | undefined)[]) => names.filter(Boolean).join('|').normalize('NFD');

/** In "iphone 15 $999" the sign belongs to the number after it. */
export const CURRENCY_AFTER = String.raw`\s*(?:${anyOf(currencies.flatMap(({ signs, words }) => [signs, words]))})(?![a-z\d])`;

const after = new RegExp(CURRENCY_AFTER, 'y');
const before = new RegExp(String.raw`(?<![a-z])(?:${anyOf(currencies.map(({ signs }) => signs))}) ?$`);
const meanings = currencies.map(
  (called) => [new RegExp(`^(?:${anyOf([called.signs, called.words])})$`), called] as const,
);

/** The currency named right after or before a number, and how far it reaches to either side. */
export function currencyBeside(sentence: string, start: number, end: number) {
  after.lastIndex = end;
  const behind = after.exec(sentence)?.[0] ?? '';
  const ahead = behind ? '' : (before.exec(sentence.slice(Math.max(0, start - 6), start))?.[0] ?? '');
  const name = (behind || ahead).trim();
  if (!name) return null;
  const called = meanings.find(([pattern]) => pattern.test(name))?.[1];
  return { ahead, behind, codes: called?.codes ?? [], small: called?.small ?? false };
}
