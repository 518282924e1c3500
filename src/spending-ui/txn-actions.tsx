/*
 * Offers to edit or delete an entry and explains what is not possible. `standingOf` takes the
 * ledgers and the ties and decides what may be done, with the key of a text that says why; all
 * that is drawn follows from its answer. Deleting goes through `useTxnRemoval`, which asks first
 * and reports back through the two callbacks.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useHf } from '@/spending/hf-provider';
import type { Txn } from '@/spending/records';
import { systemCatIds } from '@/spending/system-categories';
import { ADJUSTMENT_KEYS } from '@/spending/totals';
import { Icon } from '@/ui/icon';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { TextLink } from '@/ui/text-link';
import { colors, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { useTxnRemoval } from './txn-removal';
import { standingOf } from './txn-standing';
import type { TxnTies } from './txn-ties';

type TxnActionsProps = {
  txn: Txn;
  ties: TxnTies;
  onEdit: () => void;
  /**
   * Called with true once the deletion is confirmed, before the request goes out, and with false
   * if it fails.
   */
  onDeleting: (deleting: boolean) => void;
  onDeleted: () => void;
};

/** What the person may do with an entry, and why not more. */
export function TxnActions({ txn, ties, onEdit, onDeleting, onDeleted }: TxnActionsProps) {
  const t = useText();
  const router = useRouter();
  const { session, canWrite } = useApp();
  const { categories, walletById } = useHf();
  const { lastClosed, wayOut } = useLedgerLock();
  // The removal writes through this same `write`, so `busy` holds back both buttons while a
  // deletion runs.
  const { busy, write } = useWrite();
  const remove = useTxnRemoval(write, onDeleted, onDeleting);
  const me = session?.user.id ?? '';
  const cashflow = txn.asset_cashflow_id;
  // `useToday` is a hook, so this object has to be built on every render, before any condition.
  const ledgers = { categories, walletById, me, canWrite, lastClosed, today: useToday() };
  const { edits, removes, why } = standingOf(txn, ledgers, ties);
  // It changes, comes and goes with older entries, which nobody would guess from its amount.
  const adjusts = edits === 'all' && systemCatIds(categories, ADJUSTMENT_KEYS).has(txn.category_id ?? '');
  // `why` is the key of a text, and the comparisons here and below go by its exact wording.
  // Whoever renames such a key has to change it in these places as well, or the notes and links
  // that hang on it disappear.
  const closed = why === 'flow.edit.closedBooks';
  // Does two things: its text is added to the note, and its being there at all shows the link to
  // the reports. In open books it is false, and neither appears.
  const reopening = closed && wayOut(txn.occurred_on);
  // Editing is offered for anything but "nothing", so an entry that can be changed only in part
  // still has the button. Deleting waits for the ties, or the question could leave out an asset or
  // a debt that has not arrived yet.
  return (
    <>
      {why && <Note warning={why.startsWith('flow.edit.readOnly')}>{t(why)}</Note>}
      {closed && <Note>{[t('ledgerLock.deleteNote'), reopening].filter(Boolean).join(' ')}</Note>}
      {reopening && <TextLink title={t('settings.monthlyReport')} onPress={() => router.push('/reports')} />}
      {adjusts && <Note>{t('flow.rebalance.adjustmentNote')}</Note>}
      {why === 'flow.edit.fromWealth' && cashflow && (
        <TextLink
          title={t('flow.edit.fromWealthOpen')}
          onPress={() => router.push({ pathname: '/txn/[id]', params: { id: cashflow } })}
        />
      )}
      {(edits !== 'nothing' || removes) && (
        <RoundActions>
          {edits !== 'nothing' && (
            <RoundAction
              icon={<Icon name="PencilSimple" color={colors.forest} />}
              label={t('common.edit')}
              onPress={onEdit}
              disabled={busy}
            />
          )}
          {removes && (
            <RoundAction
              icon={<Icon name="X" color={colors.white} />}
              label={t('common.delete')}
              onPress={() => void remove(txn, ties)}
              danger
              // The question names what the deletion takes out of the wealth ledger.
              disabled={busy || ties.waiting}
            />
          )}
        </RoundActions>
      )}
    </>
  );
}

const Note = ({ warning = false, children }: { warning?: boolean; children: string }) => (
  <Text style={[styles.note, warning && styles.warning]}>{children}</Text>
);

const styles = StyleSheet.create({
  note: { ...text.paragraph, textAlign: 'center' },
  warning: { color: colors.warning },
});
