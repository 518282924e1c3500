import { rememberEach } from '@/core/remember';
import { foldForSearch, spokenName } from '@/core/search';
import type { Category, TxnKind } from '@/spending/records';

import { QUICK_KEY_PARENT, QUICK_KEYWORDS, QUICK_OWN_WORDS } from './category-words';
import { everyWord, heardFor, type Hearing, listenLike, placeOf, vocabularyOf } from './sentence-hearing';

export type QuickCategory = Pick<Category, 'id' | 'kind' | 'default_key' | 'system_key'> & {
  /** As shown in the interface language. */
  label: string;
};

const keywords = Object.entries(QUICK_KEYWORDS).map(
  ([key, phrases]) => [key, phrases.map((phrase) => ({ phrase, folded: foldForSearch(phrase) }))] as const,
);

export const keyOf = (category: QuickCategory) => category.default_key ?? category.system_key ?? '';

/** Whether somebody made it. */
export const isOwn = (category: QuickCategory) => !keyOf(category);

type Said = {
  category: QuickCategory;
  at: number;
  end: number;
  points: number;
  isVietnamese: boolean;
  isOneWord: boolean;
  /** The category's name itself. */
  isName: boolean;
};

/** "2 con gà" are no children. */
const isAnimal = /^(?:mua )?(?:\d+ )?con (?:ga|vit|ca|cua|muc|ngan|chuot)\b/;

/** "감기약" is medicine as "약" is; but "치약" is toothpaste, "예약" a booking, "계약" a contract and "약속" a date. */
const isItself = (name: string, sentence: string) =>
  /^\p{sc=Hangul}$/u.test(name.normalize())
    ? new RegExp(`(?<![치예계청])${name.normalize()}(?!속)`).test(sentence.normalize())
    : name.toLowerCase() !== 'con' || !isAnimal.test(sentence);

const ownWords = QUICK_OWN_WORDS.map(([called, words]) => [called.map(foldForSearch), words] as const);

/**
 * What says that a category is meant which somebody made: "hair" for "Hair & nails", "haircut" for "Haircuts". But a "Mẹ và
 * bé" is not for all that mother gets.
 */
export const namesOf = rememberEach((label) => {
  const name = spokenName(label);
  const parts = name.split(/ ?[&/,+] ?| (?:and|và) /i).filter((part) => part.length > 2);
  const names = [name, ...parts].flatMap((each) => [each, each.replace(/(?<=[a-z]{3})s$/i, '')]);
  const known = new Set(names.map(foldForSearch));
  const meant = ownWords.filter(([called]) => called.some((each) => known.has(each)));
  return [...new Set([...names, ...meant.flatMap(([, words]) => words)])];
});

/** The phrases of a sentence that speak for one of these categories: their names and the words for them. */
function phrasesIn(hear: Hearing, categories: readonly QuickCategory[]): Said[] {
  const byKey = new Map([...categories].reverse().map((category) => [keyOf(category), category]));
  const whole = hear(everyWord);
  const said: Said[] = [];
  const listen = (category: QuickCategory, phrase: string, folded: string, more: number, isName = false) => {
    if (placeOf(whole, folded) < 0 || (isName && !isItself(phrase, whole))) return;
    // Each is listened for alone: "dầu xe" is no "đậu xe", though there is a "thay dầu".
    const at = placeOf(isOwn(category) ? heardFor(phrase, hear) : hear(vocabularyOf([phrase])), folded);
    const isVietnamese = folded !== phrase.toLowerCase();
    const isOneWord = !folded.includes(' ');
    const end = at + folded.length;
    if (at >= 0)
      said.push({ category, at, end, points: folded.length + more, isVietnamese, isOneWord, isName });
  };
  for (const category of categories)
    // What somebody earns is told from what they spend by its whole name.
    for (const name of isOwn(category) && category.kind === 'expense'
      ? namesOf(category.label)
      : [spokenName(category.label)]) {
      const label = foldForSearch(name);
      // Who has both "Kids" and "Daycare" means the latter by "daycare".
      const more = foldForSearch(category.label).includes(label) ? 0.5 : 0.25;
      if (label.length > 1) listen(category, name, label, more, true);
    }
  for (const [key, phrases] of keywords) {
    const parent = byKey.has(key) ? undefined : byKey.get(QUICK_KEY_PARENT[key] ?? key);
    const category = parent ?? byKey.get(key);
    if (category)
      for (const { phrase, folded } of phrases) listen(category, phrase, folded, parent ? -0.25 : 0);
  }
  return said.sort((a, b) => a.at - b.at);
}

/** "Điện thoại" in "mua điện thoại"; of two that share a word, as in "tiền nước ngọt", the later one is meant. */
const isPartOf = (one: Said, other: Said) =>
  other.at < one.end &&
  (one.at < other.at
    ? one.end < other.end
    : one.at > other.at
      ? one.end <= other.end
      : one.points < other.points);

/**
 * Who made a category "Gas" means it by "đổi gas", and one "Car" by "car wash"; but "dog food" is in no "Food". A syllable
 * may only begin another word: "nước giặt" is no drink, and "trà sữa" no milk either.
 */
function isMeantIn(own: Said, other: Said): boolean {
  if (!isOwn(own.category) || isOwn(other.category) || other.isName) return false;
  const key = keyOf(other.category);
  if (!own.isOneWord) return true;
  if (!other.isVietnamese && !own.isVietnamese)
    return own.end !== other.end || own.at === other.at || !['pets', 'food'].includes(key);
  return own.end === other.end ? key !== 'coffee' : key === 'gifts_family';
}

/** "Dress for the wedding", but "paid for the wedding" */
const isFor = /^(?!(?:paid|money|deposit)\b)[a-z]+ for (?:[a-z]+ )?$/;

const endsInDevice = listenLike(
  String.raw`(?<!xe )\b(?:máy|tủ|bếp|bình|móc|phơi|ốp|sạc|vali|kệ|khuôn) (?:[a-z_]+ )?$`,
);

/**
 * In "máy pha cà phê", "vali du lịch" and "dress for the wedding" a phrase only describes what was bought. Categories that
 * somebody made are heard everywhere.
 */
function isDescribing({ category, at, isVietnamese }: Said, hear: Hearing): boolean {
  if (isOwn(category)) return false;
  const before: Hearing = (vocabulary) => hear(vocabulary).slice(0, at);
  if (isVietnamese) return endsInDevice(before) !== null;
  return keyOf(category) === 'friends' && isFor.test(before(everyWord));
}

/** "Đi siêu thị mua áo", "cá cho mèo", "gửi lì xì của con vào tiết kiệm" */
const tellsLater = /\bdi (?!mua ).*\bmua (?!o |tai )|\bcho meo$|\bvao (?:so )?tiet kiem\b/;
/** What follows one of these tells where it was or what for. */
const circumstance = / (?:di|o|tai|toi|den|at|in|on|to|for|with|w|from|near|before|after|and|voi|va) /;
/** Before a category that somebody made they tell where it was or with whom: "uber to work", "ăn sáng cả nhà". */
const besideOwn =
  /(?:^| )(?:di|o|tai|toi|den|ve|voi|ca|at|to|from|near|with|w|before|after)(?: (?:the|my|our|nha))? $/;
/** At the end they tell where it was bought, and "home" where the taxi went. */
const places = new Set(['groceries', 'shopping', 'housing']);
/** "Ăn trưa ở siêu thị" and "lunch at Costco" are meals all the same. */
const mealAt = /^(?:an(?: [a-z]+)?|lunch|breakfast|brunch|dinner) (?:o|tai|at) $/;
const isChild = /^(?:cho )?(?:em )?(?:con|be|kids?|baby|child|children)\b/;
const paidFrom = /\b(?:lay|dung|tu|bang|used?|from|with)(?: (?:tien|my|our|the))* $/;
/** "Gửi tiết kiệm cho con" and "kids savings" are not spent, but "kids shoes from savings" are. */
const isKeptFor = (own: Said, other: Said, sentence: string) =>
  keyOf(other.category) === 'invest' &&
  isChild.test(sentence.slice(own.at, own.end)) &&
  !paidFrom.test(sentence.slice(0, other.at));
const familyOf = ({ category }: Said) => QUICK_KEY_PARENT[keyOf(category)] ?? keyOf(category);

/**
 * Of two phrases the first tells what was paid for: "gửi xe xem phim" is parking, "taxi to the hospital" a ride. Only
 * English may put it last: "hospital parking", but not "petrol Tesco". In one family of categories the longer speaks. Who
 * made a category "Kids" wants "kids clothes" there.
 */
function speaksOver(later: Said, former: Said, sentence: string): boolean {
  if (isOwn(later.category) !== isOwn(former.category)) {
    const own = isOwn(later.category) ? later : former;
    const other = own === later ? former : later;
    if (isKeptFor(own, other, sentence)) return other === later;
    const isWayHome =
      own === later && familyOf(former) === 'transport' && sentence.slice(own.at, own.end) === 'home';
    return (own === later) !== (isWayHome || besideOwn.test(sentence.slice(0, own.at)));
  }
  if (places.has(keyOf(later.category)) && mealAt.test(sentence.slice(former.at, later.at))) return false;
  const isOfOne = later.at === former.at || familyOf(later) === familyOf(former);
  if (isOfOne || isOwn(later.category)) return later.points > former.points;
  if (tellsLater.test(sentence.slice(0, later.end))) return true;
  const isCompound = !circumstance.test(` ${sentence.slice(former.end, later.at)} `);
  return isCompound && !later.isVietnamese && !former.isVietnamese && !places.has(keyOf(later.category));
}

/** The category that a sentence speaks for; the first of equals. */
export function categoryIn(
  hear: Hearing,
  kind: TxnKind,
  categories: readonly QuickCategory[],
): string | null {
  const phrases = phrasesIn(
    hear,
    categories.filter((category) => category.kind === kind),
  );
  const speaking = phrases.filter(
    (phrase) =>
      !phrases.some((other) => isPartOf(phrase, other) && !isMeantIn(phrase, other)) &&
      // Whose salary it is says nothing else.
      (kind !== 'expense' || !isDescribing(phrase, hear)),
  );
  const whole = hear(everyWord);
  const [first] = speaking;
  return first
    ? speaking.reduce((former, later) => (speaksOver(later, former, whole) ? later : former)).category.id
    : null;
}
