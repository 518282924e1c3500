import { useState } from 'react';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { categoryLabelOf } from '@/spending/labels';
import { noteKey } from '@/spending/notes';
import type { Txn } from '@/spending/records';
import { Hint } from '@/spending-ui/hint';

import type { Books, EntryForm } from './entry-form';

type SameEntryProps = { form: EntryForm; amount: number; books: Books };

/** Asks whether a new entry is there already: recorded in the morning and forgotten, or by somebody who shares the wallet. */
export function SameEntry({ form, amount, books }: SameEntryProps) {
  const t = useText();
  const { money } = useApp();
  // What is being saved joins the ledger before the sheet has gone.
  const [known, setKnown] = useState(books.txnWindow);
  if (!known && books.txnWindow) setKnown(books.txnWindow);
  if (!known || books.unanswered) return null;

  const { kind, walletId, date, note } = form;
  /** By its name: everybody has categories of their own. */
  function categoryOf(id: string | null) {
    const category = books.categories.find((one) => one.id === id);
    return category && categoryLabelOf(t, category);
  }
  const category = categoryOf(form.categoryId);
  // Lunch and petrol often cost the same, and so do two sums put aside on payday.
  const isFor = (row: Txn) =>
    kind === 'transfer'
      ? row.to_wallet_id === form.toWalletId
      : category !== undefined && categoryOf(row.category_id) === category;
  const alike = known.rows.filter(
    (row) => row.amount === amount && row.wallet_id === walletId && row.kind === kind && isFor(row),
  );
  const same = alike.find((row) => row.occurred_on === date);
  // What a day has had twice is meant: fares there and back, a second coffee, ten red envelopes.
  const repeats = new Set(alike.map((row) => row.occurred_on)).size < alike.length;
  if (!same || repeats) return null;
  // Nobody calls the fees of one child by the other's name. Who shares a wallet has words of their own.
  const isOther = same.owner_id === books.me && !noteKey(same.note).startsWith(noteKey(note));
  if (same.note && isOther) return null;
  const name = same.note || category || t(`flow.add.${kind}`);
  return <Hint text={t('flow.add.sameEntry', { amount: money(amount), name })} />;
}
