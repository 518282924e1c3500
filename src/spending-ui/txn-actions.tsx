import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { Txn } from '@/spending/records';
import { Icon } from '@/ui/icon';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { TextLink } from '@/ui/text-link';
import { colors, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { useTxnRemoval } from './txn-removal';
import { standingOf } from './txn-standing';
import type { TxnTies } from './txn-ties';

type TxnActionsProps = { txn: Txn; ties: TxnTies; onEdit: () => void; onDeleted: () => void };

/** What the person may do with an entry, or why nothing. */
export function TxnActions({ txn, ties, onEdit, onDeleted }: TxnActionsProps) {
  const t = useText();
  const router = useRouter();
  const { session } = useApp();
  const ledger = useHf();
  const me = session?.user.id ?? '';
  const cashflow = txn.asset_cashflow_id;

  switch (standingOf(txn, ledger, me)) {
    case 'onCardDebt':
      return <Note>{t('flow.edit.fromCard')}</Note>;
    case 'fromAsset':
      return (
        <>
          <Note>{t('flow.edit.fromWealth')}</Note>
          {txn.owner_id === me && cashflow && (
            <TextLink
              title={t('flow.edit.fromWealthOpen')}
              onPress={() => router.push({ pathname: '/txn/[id]', params: { id: cashflow } })}
            />
          )}
        </>
      );
    case 'walletGone':
      return <Note>{t('errors.db.badWallet')}</Note>;
    case 'readOnly':
      return <Note warning>{t('flow.edit.readOnly')}</Note>;
    case 'archived':
      return (
        <>
          <Note>{t('flow.edit.archivedWallet')}</Note>
          <Changes txn={txn} ties={ties} onEdit={null} onDeleted={onDeleted} />
        </>
      );
    case 'open':
      return <Changes txn={txn} ties={ties} onEdit={onEdit} onDeleted={onDeleted} />;
  }
}

type ChangesProps = Omit<TxnActionsProps, 'onEdit'> & { onEdit: (() => void) | null };

function Changes({ txn, ties, onEdit, onDeleted }: ChangesProps) {
  const t = useText();
  const { busy, write } = useWrite();
  const remove = useTxnRemoval(write, onDeleted);
  return (
    <RoundActions>
      {onEdit && (
        <RoundAction
          icon={<Icon name="PencilSimple" color={colors.forest} />}
          label={t('common.edit')}
          onPress={onEdit}
          disabled={busy}
        />
      )}
      <RoundAction
        icon={<Icon name="X" color={colors.white} />}
        label={t('common.delete')}
        onPress={() => void remove(txn, ties)}
        danger
        // The question names what the deletion takes out of the wealth ledger.
        disabled={busy || ties.waiting}
      />
    </RoundActions>
  );
}

const Note = ({ warning = false, children }: { warning?: boolean; children: string }) => (
  <Text style={[styles.note, warning && styles.warning]}>{children}</Text>
);

const styles = StyleSheet.create({
  note: { ...text.muted, lineHeight: 20, textAlign: 'center' },
  warning: { color: colors.warning },
});
