import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppState } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { leavesOpen } from '@/core/outcome';
import { randomId } from '@/core/random-id';
import { useText } from '@/i18n/text';
import type { InvestChoice } from '@/spending/txn-links';
import { saveTransaction, type TxnInput } from '@/spending/txn-requests';
import { useTxnRemoval } from '@/spending-ui/txn-removal';
import { useStillOpen } from '@/ui/still-open';
import { useToast } from '@/ui/toast';

import { type EntryFacts, factsOf } from './entry-facts';
import type { EntryForm } from './entry-form';
import { closedBooksText, touchesWealth, txnInputOf } from './entry-save';
import type { KeptEntry } from './kept-entries';
import { useNewEntrySave } from './new-entry-save';
import { forgetUnanswered, forgetUntried, leaveUnanswered, noteUnanswered } from './unanswered-entry';
import type { Entry } from './use-entry';

/**
 * Saves and deletes the entry of the sheet, which closes at once; the wealth ledger is read after that. A new entry that could
 * not be saved is kept if the person closes the sheet meanwhile, or after there was no answer. `typed` gives the form as it
 * would be saved now; `goesOnWith` is what an earlier sheet left, and `begun` what the entry began with.
 */
export function useEntryWrites(
  { facts, books, stored, writing }: Entry,
  typed: () => EntryForm,
  goesOnWith: KeptEntry | undefined,
  begun: string | undefined,
  onClose: () => void,
) {
  const t = useText();
  const showToast = useToast();
  const formatDate = useDateFormat();
  const { money, refresh } = useApp();
  const { busy, write } = writing;
  const stillOpen = useStillOpen();
  const saveNew = useNewEntrySave(books);
  const removeTxn = useTxnRemoval(write, onClose);
  const [name] = useState(() => goesOnWith?.name ?? randomId());
  const entryOf = (form: EntryForm): KeptEntry => ({ name, form, currency: books.currency, begun });
  const running = useRef(false);
  useEffect(
    () => () => {
      if (!running.current) void leaveUnanswered(name);
    },
    [name],
  );
  const putAside = useEffectEvent(() => {
    if (stored || busy) return;
    const form = typed();
    if (factsOf(form, books, stored).amount > 0) noteUnanswered(books.me, entryOf(form));
  });
  useEffect(() => {
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'background') putAside();
      else if (state === 'active') forgetUntried(name);
    });
    return () => listener.remove();
  }, [name]);

  function assetName(invest: InvestChoice) {
    if (invest.mode === 'new') return invest.name.trim();
    return invest.mode === 'existing' && books.assets.find(({ id }) => id === invest.assetId)?.name;
  }

  /** What is said once the entry is saved. */
  function savedText({ invest, date }: EntryForm, known: EntryFacts, input: TxnInput): string {
    const amount = money(known.amount);
    // A new note alone puts nothing into the asset.
    const asset = !known.readOnly && input.invest?.link && assetName(invest);
    if (asset) return t('flow.add.savedToAsset', { amount, asset });
    if (stored) return t('flow.edit.saved');
    // "1 May", said in March, is that of last year, and "1 Feb", said in January, lies ahead.
    const isUsual = date <= books.today && date.slice(0, 4) === books.today.slice(0, 4);
    return dotted(t('flow.add.saved', { amount }), !isUsual && formatDate(date));
  }

  async function sendNew(form: EntryForm, input: TxnInput) {
    const key = randomId();
    noteUnanswered(books.me, entryOf(form), key);
    running.current = true;
    const outcome = await saveNew({ ...input, formName: name, key });
    running.current = false;
    if (!outcome.error) forgetUnanswered(name);
    else if (!stillOpen()) void leaveUnanswered(name);
    else if (!leavesOpen(outcome.error)) forgetUnanswered(name);
    return outcome;
  }

  /** The form must hold all that `canSave` asks for. */
  async function save(form: EntryForm) {
    const { walletId } = form;
    if (!walletId) return;
    const known = factsOf(form, books, stored);
    const refused = closedBooksText(known);
    if (refused) return showToast(t(refused), 'error');
    const input = txnInputOf({ ...form, walletId }, known, stored, books.tags);
    await write(() => (stored ? saveTransaction(input) : sendNew(form, input)), {
      done: savedText(form, known, input),
      then: onClose,
      atOnce: true,
      // The spending ledger follows its own writes.
      refresh: async () => (touchesWealth(input, known, stored) ? refresh() : undefined),
    });
  }

  async function remove() {
    if (!stored) return;
    await removeTxn(stored.txn, { asset: facts.linkedAsset, debt: facts.linkedDebt });
  }

  /** Throws an entry away that an earlier sheet left. */
  function drop() {
    forgetUnanswered(name);
    onClose();
  }

  /** Lets the entry wait, as after a try without an answer. */
  function putOff() {
    noteUnanswered(books.me, entryOf(typed()), randomId());
  }

  return { busy, save, remove, drop, putOff };
}
