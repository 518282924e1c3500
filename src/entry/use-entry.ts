import { useEffect, useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateOrder } from '@/core/date-pattern';
import { useSheetForm } from '@/core/kept-form';
import { painted } from '@/core/painted';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { moneyInputFromNumber } from '@/core/typed-numbers';
import { useCurrencyNotice } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { fetchLinkedCardLiabilities } from '@/spending/card-requests';
import { useHf } from '@/spending/hf-provider';
import { asStored, type Txn } from '@/spending/records';
import { followedTags } from '@/spending-ui/tags/tag-names';
import { useTieReads } from '@/spending-ui/txn-ties';
import { useToast } from '@/ui/toast';
import { useWrite, type Write } from '@/ui/write';

import { allowedChanges, type EntryFacts, factsOf } from './entry-facts';
import {
  type Books,
  type EntryChange,
  type EntryForm,
  type EntryTies,
  newEntry,
  type QuickAddPrefill,
  type StoredEntry,
  storedForm,
  type Tie,
  withoutLostCategory,
  withoutLostTies,
  withoutLostWallets,
} from './entry-form';
import type { KeptEntry } from './kept-entries';

const none: ReadonlySet<string> = new Set();

/** The form of an entry without what stands in the wealth ledger. */
const ownForm = (txn: Txn) => storedForm({ txn, ties: { asset: 'none', debt: 'none' } });

function useBooks(unanswered: boolean): Books {
  const ledger = useHf();
  const { assets, liabilities, liveLiabilities, canWrite, session, baseCurrency } = useApp();
  const { data: cardDebts = none } = useRead('card debts', async () => {
    await painted(); // Sending a request keeps a slow phone busy, and the sheet comes first.
    return fetchLinkedCardLiabilities();
  });
  return {
    wallets: ledger.wallets,
    writableWallets: ledger.writableWallets,
    walletById: ledger.walletById,
    categories: ledger.categories,
    myCategories: ledger.myCategories,
    categoryScopes: ledger.categoryScopes,
    tags: ledger.tags,
    txnWindow: ledger.txnWindow,
    pickedWallet: ledger.pickedWallet,
    includeInWealth: ledger.includeInWealth,
    assets,
    liabilities,
    liveLiabilities,
    canWrite,
    me: session?.user.id ?? '',
    today: useToday(),
    lastClosed: useLedgerLock().lastClosed,
    currency: baseCurrency,
    decimals: useMoneyDecimals(),
    dateOrder: useDateOrder(),
    cardDebts,
    unanswered,
  };
}

/** `id` is that of the cash flow or movement which ties the entry. */
function tieOf<Known extends object>(
  id: string | null | undefined,
  waiting: boolean,
  known: Known | null | undefined,
): Tie<Known> {
  if (!id) return 'none';
  return waiting ? 'reading' : (known ?? 'unknown');
}

/** What the entry is tied to in the wealth ledger. */
function useTies(txn: Txn | undefined, decimals: number): EntryTies {
  const { asset, debt } = useTieReads(txn);
  const assetTie = asset.data && {
    assetId: asset.data.asset_id,
    foreign: asset.data.foreign_follows ? null : asset.data.foreign_amount,
  };
  const debtTie = debt.data && {
    debtId: debt.data.liability_id,
    interest: debt.data.interest > 0 ? moneyInputFromNumber(debt.data.interest, decimals) : '',
    principal: txn?.kind === 'expense' ? txn.amount - debt.data.interest : 0,
  };
  return {
    asset: tieOf(txn?.asset_cashflow_id, asset.waiting, assetTie),
    debt: tieOf(txn?.debt_payment_id, debt.waiting, debtTie),
  };
}

export type Entry = {
  form: EntryForm;
  facts: EntryFacts;
  books: Books;
  /** Null for a new entry. */
  stored: StoredEntry | null;
  /** What "today" means in the entry: the day on which somebody began to fill it in. */
  begunOn: string;
  /** Its saves. */
  writing: Write;
  change: (next: EntryChange | ((form: EntryForm) => EntryChange)) => void;
};

/**
 * The form of one opening of the sheet. Of a stored entry it holds only what the person changed: the rest is as the
 * latest reload has it, and is saved so. `said` tells that there is a sentence to fill it from; `kept` is what it goes on
 * with.
 */
export function useEntry(
  editing: Txn | undefined,
  prefill: QuickAddPrefill | null | undefined,
  said: boolean,
  kept?: KeptEntry,
): Entry {
  const t = useText();
  const showToast = useToast();
  const { loading } = useHf();
  const writing = useWrite();
  const books = useBooks(writing.unanswered);
  const ties = useTies(editing, books.decimals);
  const { today, tags } = books;
  const ready = !loading && books.writableWallets.length > 0;
  const [start, setStart] = useState(() => ({ early: !ready, today, form: newEntry(books, prefill) }));
  const [changes, setChanges] = useSheetForm<EntryChange>(
    () => kept?.form ?? {},
    editing && ownForm(asStored(editing)),
  );

  // Opened before there were any wallets to begin with, or left open and empty over night.
  const isUntouched = !said && Object.keys(changes).length === 0;
  if ((start.early && ready) || (start.today !== today && isUntouched))
    setStart({ early: !ready, today, form: newEntry(books, prefill) });

  // An amount that was typed in the household's former currency would be another one now.
  useCurrencyNotice();
  const [currency, setCurrency] = useState(kept?.currency ?? books.currency);
  if (books.currency !== currency) {
    setCurrency(books.currency);
    setStart({ ...start, form: { ...start.form, amount: '' } });
    const { amount: _, interest: __, ...others } = changes;
    setChanges(others);
  }

  // Tags that were renamed elsewhere keep their entry, and deleted ones leave it.
  const [knownTags, setKnownTags] = useState(tags);
  if (tags !== knownTags) {
    setKnownTags(tags);
    if (changes.tags) setChanges({ ...changes, tags: followedTags(changes.tags, knownTags, tags) });
  }

  const stored = editing ? { txn: asStored(editing), ties } : null;
  const base = stored ? storedForm(stored) : start.form;
  const filled = { ...base, ...allowedChanges(changes, books, stored) };
  // What a stored entry came with stays until it is changed.
  const present = stored && !changes.categoryId ? filled : withoutLostCategory(filled, books);
  const form = stored ? present : withoutLostTies(withoutLostWallets(present, books), books);
  const facts = factsOf(form, books, stored);

  const lost = !facts.readOnly && (ties.asset === 'unknown' || ties.debt === 'unknown');
  useEffect(() => {
    if (lost) showToast(t('errors.loadFailed'), 'error');
  }, [lost, showToast, t]);

  return {
    form,
    facts,
    books,
    stored,
    begunOn: start.today,
    writing,
    change: (next) =>
      setChanges((held) => ({
        ...held,
        ...(typeof next === 'function' ? next({ ...base, ...held }) : next),
      })),
  };
}
