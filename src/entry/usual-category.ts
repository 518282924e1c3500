import { groupedBy } from '@/core/grouped';
import { noteKey } from '@/spending/notes';
import type { Category, Txn } from '@/spending/records';

import type { Books } from './entry-form';
import type { QuickEntryParse } from './sentence';

// What a person's entries so far tell of the category of a new one.

/**
 * What a note is about, wherever, with whom or for whichever month: "cắt tóc ở tiệm", "hụi tháng 12". "Spent at the vet" and
 * "mua đồ ở chợ" tell it only by the place.
 */
const besides =
  /(?<!\b(?:spent|paid|bought|mua(?: (?:đồ|do|hàng|hang))?)) (?:(?:ở|tại|với|tháng|thang|at|with) |t\d).*/i;
const subjectOf = (note: string | null) => noteKey(note?.normalize('NFC').replace(besides, ''));

const bySubject = new WeakMap<readonly Txn[], ReadonlyMap<string, readonly Txn[]>>();

/** The entries on a subject, newest first. Sorted out once: a phone asks for them at each keystroke, of thousands. */
function entriesOn(subject: string, entries: readonly Txn[]): readonly Txn[] {
  let sorted = bySubject.get(entries);
  if (!sorted) {
    const subjects = new Map(
      [...new Set(entries.map(({ note }) => note))].map((note) => [note, subjectOf(note)]),
    );
    sorted = groupedBy(entries, ({ note }) => subjects.get(note) ?? '');
    bySubject.set(entries, sorted);
  }
  return sorted.get(subject) ?? [];
}

/** "Nước 20k" is a drink, "nước 300k" the water bill. */
const isAlike = (one: number, other: number) => Math.max(one, other) < 5 * Math.min(one, other);

/**
 * What the person means by a note: what they chose for the same one the only time, the last two times or three of the last
 * four. "Ck" may be anything, once this and once that. Only a new one takes that of its subject, or else of others on it:
 * lunches with customers may be another thing than lunch.
 */
function chosenFor({ note, amount }: QuickEntryParse, { txnWindow, me }: Books) {
  const [key, subject] = [noteKey(note), subjectOf(note)];
  if (!subject || !txnWindow) return null;
  const related = entriesOn(subject, txnWindow.rows).filter((row) => row.owner_id === me && row.category_id);
  const notedAs = (wanted: string) => related.filter((row) => noteKey(row.note) === wanted);
  const same = notedAs(key);
  const rows = [same, notedAs(subject), related].find((each) => each.length > 0) ?? [];
  const [alike = [], others = []] = [true, false].map((wanted) =>
    rows.filter((row) => isAlike(row.amount, amount ?? row.amount) === wanted),
  );
  // A single one tells of its amount only where all others were the same: of "ck" each may be another thing.
  const isTold = alike.length > 1 || others.every((row) => row.category_id === others[0]?.category_id);
  const chosen = (alike.length > 0 && isTold ? alike : rows).slice(0, 4).map((row) => row.category_id);
  const [last, former] = chosen;
  if (!former) return { id: last, isRepeated: false, isSame: same.length > 0 };
  const often = chosen.find((id) => chosen.filter((other) => other === id).length > 2);
  return { id: last === former ? last : often, isRepeated: true, isSame: same.length > 0 };
}

/**
 * Money that is said to come in is not spent. Between friends the same name stands for both ways, and so does interest: that
 * of a card is paid.
 */
function isMeantAgain(
  { kind, system_key: key }: Category,
  heard: QuickEntryParse,
  { walletById }: Books,
): boolean {
  const byCard = walletById.get(heard.walletId ?? '')?.kind === 'credit_card';
  const bothWays = ['lend', 'borrow', 'collect_debt', ...(byCard ? ['interest'] : [])];
  return (kind === heard.kind || heard.kind === 'expense') && !bothWays.includes(key ?? '');
}

/** The one of these categories that the person has chosen for such notes, if that goes with what the sentence says. */
export function usualCategoryIn(
  categories: readonly Category[],
  heard: QuickEntryParse,
  books: Books,
): Category | undefined {
  const chosen = chosenFor(heard, books);
  // What was chosen once holds against what a word means to others only for the very same note.
  const isDoubtful = !chosen?.isRepeated && heard.categoryId !== null;
  if (!chosen || (isDoubtful && !chosen.isSame)) return undefined;
  return categories.find(
    (category) =>
      category.id === chosen.id &&
      isMeantAgain(category, heard, books) &&
      // A friend's share of one lunch makes no income of the next.
      (!isDoubtful || category.kind === heard.kind),
  );
}
