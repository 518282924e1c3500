import type { Liability } from '@/core/records';
import { foldForSearch } from '@/core/search';
import type { Category, TxnKind } from '@/spending/records';

import { everyWord, heardIn, type Hearing, listenFor, placeOf, vocabularyOf } from './sentence-hearing';
import { QUICK_FOODSTUFF_WORDS, QUICK_KEY_PARENT, QUICK_KEYWORDS, QUICK_LOAN_WORDS } from './sentence-words';

export type QuickCategory = Pick<Category, 'id' | 'kind' | 'default_key' | 'system_key'> & {
  /** As shown in the interface language. */
  label: string;
};

const keywords = Object.entries(QUICK_KEYWORDS).map(
  ([key, phrases]) => [key, phrases.map((phrase) => ({ phrase, folded: foldForSearch(phrase) }))] as const,
);

const keyOf = (category: QuickCategory) => category.default_key ?? category.system_key ?? '';

export type QuickLoan = Pick<Liability, 'id' | 'name' | 'category'>;

const loanKinds = Object.entries(QUICK_LOAN_WORDS).map(([kind, words]) => [kind, listenFor(words)] as const);

/** What a sentence pays off, when it speaks of such a loan and names no other category. */
export function repaymentIn(
  hear: Hearing,
  loans: readonly QuickLoan[],
  categories: readonly QuickCategory[],
  named: string | null,
) {
  const idOf = (key: string) => categories.find((category) => keyOf(category) === key)?.id ?? null;
  const repayment = idOf('debt_repay');
  if (!repayment || ![null, repayment, idOf('housing'), idOf('shopping')].includes(named)) return null;
  const kinds = loanKinds.filter(([, wordIn]) => wordIn(hear) >= 0).map(([kind]) => kind);
  // A loan "Honda" is meant by "trả nợ Honda", and not by "rửa xe Honda".
  const byName = loans.filter(({ name }) => named === repayment && listenFor([name])(hear) >= 0);
  const [loan, other] = byName.length > 0 ? byName : loans.filter(({ category }) => kinds.includes(category));
  return loan ? { categoryId: repayment, debtId: other ? null : loan.id } : null;
}

const foodstuffIn = listenFor(QUICK_FOODSTUFF_WORDS);

/** Without accents "tien cho me" is money for mother. */
const marketMoney = /^tiền chợ|^tien cho$/i;

/** A note that begins with the market or what is bought there: "thịt heo", "mua 2 hộp sữa tươi". */
function isGroceries(note: string) {
  const goods = note.replace(/^(?:mua )?(?:\d+ \S+ )?/i, '');
  return (
    foodstuffIn((vocabulary) => heardIn(goods, vocabulary)) === 0 || marketMoney.test(note.normalize('NFC'))
  );
}

/** "Ăn ốc"; without its accent it may be somebody's name. */
const isMeal = (note: string) => /^(?:đi )?ăn /i.test(note.normalize('NFC'));

const notesLike = (pattern: RegExp, words: string) => {
  const vocabulary = vocabularyOf([words]);
  return (note: string) => pattern.test(heardIn(note, vocabulary));
};

const comeBack =
  'rut|lay|tat toan|dao han|chuyen tu|withdrew|withdraw|withdrawal|took|matured|(?:transferred|moved) from';
const savings = 'so|tiet kiem|tien gui|savings|deposit';

/** Whether a note says no more than that savings come back: "rút từ sổ tiết kiệm", "term deposit matured". */
export const isSavingsBack = notesLike(
  new RegExp(
    String.raw`^(?=.*\b(?:${comeBack})\b)(?=.*\b(?:${savings})\b)(?:(?:${comeBack}|${savings}|tien|tu|term|fixed|money|out|of|from|my)(?: |$))+(?:ve)?$`,
  ),
  'rút lấy chuyển tất toán đáo hạn tiền từ sổ tiết kiệm gửi về',
);

const speaksOfParts = notesLike(/\btra gop\b/, 'trả góp');
const isPurchase = notesLike(/^(?:(?:moi|vua|di) )?mua /, 'mới vừa đi mua');

/** "Mua tủ lạnh trả góp" and what a card pays in parts are bought; "trả góp tủ lạnh" pays off a loan. */
export const isBoughtInParts = (note: string, byCard: boolean) =>
  speaksOfParts(note) && (byCard || isPurchase(note));

/** What whole notes tell that name no category. */
const meanings: readonly (readonly [key: string, isMeant: (note: string) => boolean])[] = [
  ['groceries', isGroceries],
  ['food', isGroceries],
  ['food', isMeal],
  // "Cho Nam mượn": who gets it stands between the words that tell it.
  ['lend', notesLike(/^cho .+ (?:muon|vay)(?: tien)?$/, 'mượn vay tiền')],
  // "Gửi mẹ", "cho bố mẹ tiền", "sent mom"
  [
    'gifts_family',
    notesLike(
      /^(?:gui|cho|dua|chuyen|ck)(?: tien| khoan)?(?: cho)?(?: (?:bo|me|ba|ma|cha|ong|noi|ngoai|con|chau))+(?: tien)?$|^(?:sent|gave)(?: to)?(?: my)? (?:mum|mom|dad|parents)$/,
      'gửi cho đưa chuyển khoản tiền bố mẹ ba má cha ông bà nội ngoại cháu',
    ),
  ],
  ['withdraw', isSavingsBack],
];

export function impliedBy(note: string, kind: TxnKind, categories: readonly QuickCategory[]): string | null {
  const meant = meanings.filter(([, isMeant]) => isMeant(note)).map(([key]) => key);
  const implied = meant.map((key) => categories.find((each) => each.kind === kind && keyOf(each) === key));
  return implied.find(Boolean)?.id ?? null;
}

/** The category that the longest phrase of a sentence speaks for; the first of equals. */
export function categoryIn(
  hear: Hearing,
  kind: TxnKind,
  categories: readonly QuickCategory[],
): string | null {
  const candidates = categories.filter((category) => category.kind === kind);
  const present = new Set(candidates.map(keyOf));
  const scores = new Map<string, number>();
  const score = (key: string, points: number) => void scores.set(key, Math.max(scores.get(key) ?? 0, points));
  const whole = hear(everyWord);
  /** Each is listened for alone: "dầu xe" is no "đậu xe", though there is a "thay dầu". */
  const isSaid = (phrase: string, folded: string) =>
    placeOf(whole, folded) >= 0 && placeOf(hear(vocabularyOf([phrase])), folded) >= 0;
  for (const [key, phrases] of keywords) {
    const said = phrases.filter(({ phrase, folded }) => isSaid(phrase, folded));
    if (said.length === 0) continue;
    const points = Math.max(...said.map(({ folded }) => folded.length));
    score(key, points);
    const parent = QUICK_KEY_PARENT[key];
    if (parent && !present.has(key)) score(parent, points - 0.25);
  }

  let best: { id: string | null; points: number } = { id: null, points: 0 };
  for (const category of candidates) {
    const label = foldForSearch(category.label);
    const isNamed = label.length > 1 && isSaid(category.label, label);
    const points = Math.max(isNamed ? label.length + 0.5 : 0, scores.get(keyOf(category)) ?? 0);
    if (points > best.points) best = { id: category.id, points };
  }
  return best.id;
}
