import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useRead } from '@/core/read';
import { QuickAddSheet } from '@/entry/quick-add-sheet';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { useCategoryView } from '@/spending-ui/category-view';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { TagChip } from '@/spending-ui/tags/tag-chip';
import { tagColor } from '@/spending-ui/tags/tag-names';
import { TxnActions } from '@/spending-ui/txn-actions';
import { TxnFacts } from '@/spending-ui/txn-facts';
import { useTxnTies } from '@/spending-ui/txn-ties';
import { useReadWithLedger } from '@/spending-ui/use-read-with-ledger';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { displayNote } from '@/spending/notes';
import type { Txn } from '@/spending/records';
import { fetchTxn } from '@/spending/txn-requests';
import { Card } from '@/ui/card';
import { Icon } from '@/ui/icon';
import { useLeaveScreen } from '@/ui/leave-screen';
import { LedgerRefresh } from '@/ui/ledger-refresh';
import { PageScrollView } from '@/ui/page-scroll-view';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { colors, spacing, text } from '@/ui/theme';

export default function FlowTxnDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  useHfActive();
  const { txnWindow } = useHf();
  const leave = useLeaveScreen();
  const focused = useIsFocused();
  const [editing, setEditing] = useState(false);
  const [deleting, setDeleting] = useState(false);

  // Most entries are in the ledger that the device holds; older ones, and those that are gone, are looked up.
  const held = txnWindow?.rows.find((row) => row.id === id);
  const read = useRead(held || deleting || !id ? null : id, () => fetchTxn(id), undefined, txnWindow);
  const found = held ?? read.data;
  const [shown, setShown] = useState<Txn | null>(null);
  if (found && found !== shown) setShown(found);

  // An entry that was deleted stays in the picture until its screen has closed.
  const last = shown?.id === id ? shown : null;
  const gone = last !== null && found === null;
  useEffect(() => {
    if (gone && focused && !editing) leave();
    // oxlint-disable-next-line react/exhaustive-deps
  }, [gone, focused, editing]);

  const record = useReadWithLedger({ ...read, data: found ?? last ?? read.data });
  return (
    <RecordGate title="txn.detailTitle" record={record} missing="errors.notFound">
      {(txn) => (
        <>
          <TxnPage
            txn={txn}
            onReload={read.reload}
            onEdit={() => setEditing(true)}
            onDeleting={setDeleting}
            onDeleted={leave}
          />
          <QuickAddSheet visible={editing} editing={txn} onClose={() => setEditing(false)} />
        </>
      )}
    </RecordGate>
  );
}

type TxnPageProps = {
  txn: Txn;
  onReload: () => Promise<void>;
  onEdit: () => void;
  onDeleting: (deleting: boolean) => void;
  onDeleted: () => void;
};

function TxnPage({ txn, onReload, onEdit, onDeleting, onDeleted }: TxnPageProps) {
  const t = useText();
  const { tags } = useHf();
  const ties = useTxnTies(txn);
  const note = txn.note?.trim();
  return (
    <PageScrollView refreshControl={<LedgerRefresh reload={onReload} />} contentContainerStyle={styles.page}>
      <Head txn={txn} />
      <Card>
        <TxnFacts txn={txn} ties={ties} />
      </Card>
      {note ? (
        <Card style={styles.card}>
          <Text style={text.muted}>{t('flow.add.note')}</Text>
          <Text selectable style={text.body}>
            {displayNote(note) || note}
          </Text>
        </Card>
      ) : null}
      {txn.tags.length > 0 && (
        <Card style={styles.card}>
          <Text style={text.muted}>{t('flow.tags.label')}</Text>
          <View style={styles.tags}>
            {txn.tags.map((name) => (
              <TagChip key={name} name={name} color={tagColor(name, tags)} />
            ))}
          </View>
        </Card>
      )}
      <TxnActions txn={txn} ties={ties} onEdit={onEdit} onDeleting={onDeleting} onDeleted={onDeleted} />
    </PageScrollView>
  );
}

const LOOKS = {
  expense: { sign: '−', ink: colors.danger },
  income: { sign: '+', ink: colors.positive },
  transfer: { sign: '', ink: colors.ink },
} as const;

function Head({ txn: { kind, amount, category_id: category } }: { txn: Txn }) {
  const t = useText();
  const { money } = useApp();
  const { currencyPending } = useHf();
  const { name, look } = useCategoryView()(category);
  const { sign, ink } = LOOKS[kind];
  return (
    <RecordHead
      picture={
        kind === 'transfer' ? (
          <View style={styles.disc}>
            <Icon name="ArrowsLeftRight" size={28} color={colors.slate} />
          </View>
        ) : (
          <HfGlyph look={look} size={HEAD_PICTURE} />
        )
      }
      label={kind === 'transfer' ? t('flow.add.transfer') : name}
      // Until it is converted, the ledger is in its former currency.
      figure={sign + money(amount, currencyPending?.from)}
      color={ink}
    />
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  disc: {
    width: HEAD_PICTURE,
    height: HEAD_PICTURE,
    borderRadius: HEAD_PICTURE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  card: { gap: spacing.sm },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
