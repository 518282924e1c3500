import { LARGEST_AMOUNT } from '@/core/exact';
import { foldForSearch, spokenName } from '@/core/search';
import { moneyInputToNumber } from '@/core/typed-numbers';
import type { Translate } from '@/i18n/text';
import { isCardSystemKey } from '@/spending/cards';
import { categoryLabelOf } from '@/spending/labels';
import { forWallet, inWallet } from '@/spending/wallets';
import { evalAmount } from '@/ui/amount-expression';

import { QUICK_KEYWORDS } from './category-words';
import { type Books, type EntryChange, type EntryForm, openLoans, withoutLostWallets } from './entry-form';
import { quickReady } from './entry-mode';
import { parseQuickEntry, type QuickEntryParse } from './sentence';
import { fewDongIn } from './sentence-amount';
import { isMadeOf, vocabularyOf } from './sentence-hearing';
import type { Entry } from './use-entry';
import { usualCategoryIn } from './usual-category';

// What one sentence does to the form.

/** Wallets named that take no entries from the person. "Đi chợ 200k" tells what was bought, and names no wallet "Đi chợ". */
function lockedIn(t: Translate, text: string, { wallets, writableWallets, myCategories }: Books) {
  const labels = myCategories.map((category) => categoryLabelOf(t, category));
  const isPurpose = (name: string) =>
    isMadeOf(name, vocabularyOf([...Object.values(QUICK_KEYWORDS).flat(), ...labels]));
  return wallets.filter(
    (wallet) =>
      !writableWallets.includes(wallet) &&
      foldForSearch(text).includes(foldForSearch(spokenName(wallet.name))) &&
      !isPurpose(wallet.name),
  );
}

/** A sentence is read with the categories of the wallet that it names, else with those of the form's. */
export function readSentence(
  t: Translate,
  text: string,
  { walletId }: EntryForm,
  books: Books,
): QuickEntryParse {
  const { writableWallets, myCategories, categoryScopes, tags, today, currency, dateOrder } = books;
  const loans = openLoans(books);
  // Only from one's own wallet a debt can be paid off.
  const pays = (wallet: string | null) => !wallet || books.walletById.get(wallet)?.owner_id === books.me;
  const readFor = (wallet: string | null, wallets = writableWallets) => {
    const categories = forWallet(myCategories, wallet, categoryScopes)
      .filter((category) => !category.hidden && !isCardSystemKey(category.system_key))
      .map((category) => ({ ...category, label: categoryLabelOf(t, category) }));
    const read = parseQuickEntry(text, today, {
      wallets,
      categories,
      tags: tags.map(({ name }) => name),
      currency,
      dateOrder,
      loans: pays(wallet) ? loans : [],
    });
    const usual = read.debtId ? undefined : usualCategoryIn(categories, read, books);
    return usual
      ? { ...read, categoryId: usual.id, kind: usual.kind }
      : withChosenCategory(read, read.likelyId, { categories });
  };
  const first = readFor(walletId);
  const locked = lockedIn(t, text, books);
  if (locked.length > 0) {
    const { kind, walletId: payer } = readFor(walletId, [...writableWallets, ...locked]);
    // Its id leaves the wallet open: no other pays unseen.
    if (kind !== 'transfer' && locked.some(({ id }) => id === payer)) return { ...first, walletId: payer };
  }
  // Most wallets offer the same, and a phone has to read at each keystroke.
  const isLikeTheForms = (wallet: string) =>
    pays(wallet) === pays(walletId) &&
    myCategories.every(
      (category) =>
        inWallet(category, wallet, categoryScopes) === inWallet(category, walletId, categoryScopes),
    );
  return first.walletId && !isLikeTheForms(first.walletId) ? readFor(first.walletId) : first;
}

/** The category chosen for a sentence that names none. */
export function withChosenCategory(
  read: QuickEntryParse,
  chosenId: string | null,
  { categories }: Pick<Books, 'categories'>,
): QuickEntryParse {
  const chosen = categories.find(({ id }) => id === chosenId);
  if (!chosen || read.categoryId || read.kind === 'transfer') return read;
  return { ...read, categoryId: chosen.id, kind: chosen.kind };
}

/**
 * What was corrected in the details stays, unless the sentence now says something else than when it filled the form, which
 * is `heard`.
 */
function withCorrections(
  read: QuickEntryParse,
  heard: QuickEntryParse | null,
  form: EntryForm,
  { decimals, today }: Books,
): QuickEntryParse {
  if (!heard) return read;
  const isAsBefore = (...fields: (keyof QuickEntryParse)[]) =>
    fields.every((field) => read[field] === heard[field]);
  /** Its day was deleted from the sentence, and nobody chose another. */
  const lostItsDay = !read.date && heard.date === form.date;
  const { kind, categoryId, toWalletId, debtId, interest, walletId, date, note } = form;
  return {
    ...read,
    ...(isAsBefore('amount') && { amount: evalAmount(form.amount, decimals) || read.amount }),
    ...(isAsBefore('kind', 'categoryId', 'toWalletId', 'debtId') && { kind, categoryId, toWalletId, debtId }),
    ...(isAsBefore('debtId', 'interest') && { interest: moneyInputToNumber(interest) }),
    ...(isAsBefore('walletId') && { walletId }),
    ...(isAsBefore('date') && { date }),
    ...(lostItsDay && { date: today }),
    ...(isAsBefore('note') && { note }),
    tags: read.tags.filter((tag) => !heard.tags.includes(tag) || form.tags.includes(tag)),
  };
}

/** What a sentence does not name is that of the form; money does not come from the wallet that gets it. */
function walletsOf(read: QuickEntryParse, form: EntryForm) {
  const walletId = read.walletId ?? (form.walletId === read.toWalletId ? null : form.walletId);
  return { walletId, toWalletId: read.toWalletId ?? form.toWalletId };
}

/** `heardTags` are those of an earlier version of the sentence. */
export function withSentence(
  form: EntryForm,
  read: QuickEntryParse,
  heardTags: readonly string[],
): EntryChange {
  const own = form.tags.filter((tag) => !heardTags.includes(tag));
  return {
    kind: read.kind,
    amount: read.amount && read.amount > 0 ? String(read.amount) : form.amount,
    date: read.date ?? form.date,
    ...walletsOf(read, form),
    categoryId: read.categoryId,
    debtId: read.debtId ?? (read.categoryId === form.categoryId ? form.debtId : null),
    interest: read.interest ? String(read.interest) : '',
    tags: [...new Set([...own, ...read.tags])],
    note: read.note,
  };
}

export type Sentence = {
  text: string;
  /** What an earlier version said that has filled the form. */
  heard: QuickEntryParse | null;
  /** Chosen because the sentence does not say it. */
  categoryId: string | null;
};

export type Understood = {
  /** What the sentence says by itself. */
  said: QuickEntryParse;
  /** The same with what was chosen beside it. */
  read: QuickEntryParse;
  /** What it says if its "30" means thousands, which only the person knows. */
  inThousands: { text: string; amount: number } | null;
  form: EntryForm;
  books: Books;
};

/** The form with all that the sentence says. */
export const filledBy = ({ read, form }: Understood, { heard }: Sentence): EntryForm => ({
  ...form,
  ...withSentence(form, read, heard?.tags ?? []),
});

/** Days and wallets have numbers, too: of those that the sentence leaves for its note, one may be the price. */
function thousandsIn(text: string, note: string): Understood['inThousands'] {
  const few = fewDongIn(foldForSearch(note));
  const [before, after, other] = few ? text.split(new RegExp(String.raw`(?<!\d)${few}(?!\d)`)) : [];
  if (after === undefined || other !== undefined) return null;
  return { text: `${before}${few}k${after}`, amount: 1000 * Number(few) };
}

/** Reads a sentence once, when it is first asked for: a phone takes some time for it at each keystroke. */
export function understand(
  t: Translate,
  { text, heard: former, categoryId }: Sentence,
  { form, books, begunOn }: Pick<Entry, 'form' | 'books' | 'begunOn'>,
): () => Understood {
  let heard: Understood | undefined;
  return () => {
    if (heard) return heard;
    const asOfThen = { ...books, today: begunOn };
    const said = readSentence(t, text, form, asOfThen);
    const read = withChosenCategory(withCorrections(said, former, form, asOfThen), categoryId, books);
    // A salary of "15" means millions.
    const isOpen = books.currency === 'VND' && !read.amount && read.kind !== 'income';
    const inThousands = isOpen ? thousandsIn(text, said.note) : null;
    return (heard = { said, read, inThousands, form, books });
  };
}

function heardWallets({ read, form, books }: Understood) {
  const { walletId, toWalletId } = withoutLostWallets({ ...form, ...walletsOf(read, form) }, books);
  return { walletId, toWalletId: read.kind === 'transfer' && toWalletId !== walletId ? toWalletId : null };
}

/** Whether "Save now" can do without the details. */
export function sentenceReady(heard: Understood): boolean {
  const { read, books } = heard;
  const { walletId, toWalletId } = heardWallets(heard);
  const liabilityOf = (id: string | null) => (id ? books.walletById.get(id)?.liability_id : null);
  const systemKey = books.categories.find(({ id }) => id === read.categoryId)?.system_key;
  // Money borrowed from a friend needs no look at the details while there is no loan to choose there.
  const hasLoans = books.canWrite && books.liabilities.some(({ status }) => status === 'Active');
  return quickReady({
    amount: read.amount,
    max: LARGEST_AMOUNT,
    kind: read.kind,
    walletId,
    toWalletId,
    categoryId: read.categoryId,
    systemKey: hasLoans || systemKey === 'invest' ? systemKey : null,
    walletLiability: liabilityOf(walletId),
    toWalletLiability: liabilityOf(toWalletId),
  });
}

export type SentenceChip = {
  key: string;
  label: string;
  /** The sentence does not say it yet. */
  missing?: boolean;
};

type Formats = { t: Translate; money: (amount: number) => string; date: (date: string) => string };

/** What the sentence was taken to say, in the order in which people check it. */
export function sentenceChips(heard: Understood, { t, money, date }: Formats): SentenceChip[] {
  const { read, inThousands, form, books } = heard;
  const { walletId, toWalletId } = heardWallets(heard);
  const nameOf = (id: string) => books.walletById.get(id)?.name ?? '';
  const category = books.categories.find(({ id }) => id === read.categoryId);
  const day = read.date ?? form.date;
  const chip = (key: string, label: string | null | undefined, missing: string): SentenceChip =>
    label ? { key, label } : { key, label: missing, missing: true };
  const noAmount = read.foreign
    ? t('flow.quick.missAmountIn', { currency: books.currency })
    : t('flow.quick.missAmount');
  const missAmount = inThousands ? `${money(inThousands.amount)}?` : noAmount;
  return [
    chip('amount', read.amount && read.amount > 0 ? money(read.amount) : null, missAmount),
    ...(read.kind === 'expense' ? [] : [{ key: 'kind', label: t(`flow.add.${read.kind}`) }]),
    read.kind === 'transfer'
      ? chip(
          'to',
          toWalletId && t('flow.quick.toWallet', { name: nameOf(toWalletId) }),
          t('flow.quick.missToWallet'),
        )
      : chip('cat', category && categoryLabelOf(t, category), t('flow.quick.missCategory')),
    { key: 'date', label: day === books.today ? t('flow.quick.today') : date(day) },
    chip('wallet', walletId && nameOf(walletId), t('flow.quick.missWallet')),
    ...read.tags.map((tag) => ({ key: `tag-${tag}`, label: `#${tag}` })),
  ];
}
