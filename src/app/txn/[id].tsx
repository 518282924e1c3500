import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { RefreshControl, ScrollView, StyleSheet, Text, View } from 'react-native';

import { type CashflowDetail, deleteCashflow, fetchCashflowDetail } from '@/assets/cashflow-requests';
import { entryRights, isPlain, kindLabel, linkNote, removalNote } from '@/assets/txn-rights';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflowById } from '@/core/demo-source';
import { formatForeign, useNumberFormat } from '@/core/number-format';
import { useRead } from '@/core/read';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { Card, FitText } from '@/ui';
import { TxnIcon } from '@/ui/category-icons';
import { useConfirm } from '@/ui/confirm';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { InfoRows } from '@/ui/info-rows';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useLedgerRefresh } from '@/ui/ledger-refresh';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function TxnDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const read = useRead(
    id ?? null,
    () => fetchCashflowDetail(id),
    () => demoDetail(id),
  );
  // A deleted entry stays in the picture until the screen has closed.
  const [deleted, setDeleted] = useState<CashflowDetail | null>(null);
  return (
    <RecordGate title="txn.title" need="read" record={deleted ?? read} missing="txn.notFound">
      {(entry) => <TxnPage entry={entry} onReload={read.reload} onDeleted={setDeleted} />}
    </RecordGate>
  );
}

function demoDetail(id: string): CashflowDetail | null {
  const entry = demoCashflowById(id);
  return entry && { ...entry, link: null, counterpartId: null };
}

type TxnPageProps = {
  entry: CashflowDetail;
  onReload: () => Promise<void>;
  onDeleted: (entry: CashflowDetail) => void;
};

function TxnPage({ entry, onReload, onDeleted }: TxnPageProps) {
  const t = useText();
  const pull = useLedgerRefresh(onReload);
  return (
    <ScrollView
      refreshControl={<RefreshControl {...pull} tintColor={colors.green} colors={[colors.green]} />}
      contentContainerStyle={styles.page}
    >
      <Stack.Screen options={{ title: t('txn.detailTitle') }} />
      <Head entry={entry} />
      <Actions entry={entry} onDeleted={onDeleted} />
      <Card>
        <Facts entry={entry} />
      </Card>
      <Notes entry={entry} />
    </ScrollView>
  );
}

function Head({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const { money } = useApp();
  const { type, kind, amount } = entry;
  const gain = type === 'In';
  const ink = gain ? colors.positive : colors.danger;
  return (
    <View style={styles.head}>
      <View style={[styles.tile, { backgroundColor: gain ? colors.positiveSoft : colors.dangerSoft }]}>
        <TxnIcon type={type} kind={kind} size={28} color={ink} />
      </View>
      <Text style={text.muted}>{t(kindLabel(entry))}</Text>
      <FitText style={[styles.amount, { color: ink }]}>{`${gain ? '+' : '−'} ${money(amount)}`}</FitText>
    </View>
  );
}

function Facts({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const dateText = useDateFormat();
  const { locale } = useNumberFormat();
  const { assets, members } = useApp();
  const assetOf = (id: string | null) => assets.find((asset) => asset.id === id);
  const asset = assetOf(entry.asset_id);
  return (
    <InfoRows
      rows={[
        { label: t('liabilityDetail.date'), value: dateText(entry.date) },
        { label: t('txn.asset'), value: asset?.name ?? '—' },
        entry.counterpartId !== null && {
          label: t(entry.type === 'Out' ? 'cashflowSheet.transferTo' : 'cashflowSheet.transferFrom'),
          value: assetOf(entry.counterpartId)?.name ?? '—',
        },
        !!entry.foreign_amount &&
          asset !== undefined && {
            label: t('txn.foreignAmount'),
            value: formatForeign(entry.foreign_amount, asset.currency, locale),
            figure: true,
          },
        {
          label: t('txn.performedBy'),
          value: members.find(({ id }) => id === entry.contributor_id)?.name ?? '—',
        },
        { label: t('liabilityDetail.type'), value: t(kindLabel(entry)) },
        { label: t('assetDetail.notes'), value: entry.note || '—' },
      ]}
    />
  );
}

/** What the person may do with the entry; its age and their role count, and whether the books are closed. */
function useStanding(entry: CashflowDetail) {
  const { canEditEntry } = useApp();
  const { isLocked } = useLedgerLock();
  return { link: entry.link, allowed: canEditEntry(entry), locked: isLocked(entry.date) };
}

type ActionsProps = { entry: CashflowDetail; onDeleted: (entry: CashflowDetail) => void };

function Actions({ entry, onDeleted }: ActionsProps) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { edit, remove } = entryRights(entry, useStanding(entry));

  async function ask() {
    const extra = removalNote(entry, entry.link);
    const agreed = await confirm({
      image: SYSTEM.warning,
      danger: true,
      title: t('txn.deleteTitle'),
      message: t('txn.deleteBase', { extra: extra ? t(extra) : '' }),
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
    });
    if (!agreed) return;
    await write(
      async () => {
        const outcome = await deleteCashflow(entry.id);
        if (!outcome.error) onDeleted(entry);
        return outcome;
      },
      { then: leave },
    );
  }

  if (!edit && !remove) return null;
  return (
    <RoundActions>
      {edit && (
        <RoundAction
          icon={<Icon name="PencilSimple" color={colors.forest} />}
          label={t('common.edit')}
          onPress={() => router.push({ pathname: '/txn/edit', params: { id: entry.id } })}
          disabled={busy}
        />
      )}
      {remove && (
        <RoundAction
          icon={<Icon name="X" color={colors.white} />}
          label={t('common.delete')}
          onPress={() => void ask()}
          danger
          disabled={busy}
        />
      )}
    </RoundActions>
  );
}

/** Where else the entry belongs, and why it may not be changed here. */
function Notes({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const router = useRouter();
  const { myRole } = useApp();
  const { link, allowed, locked } = useStanding(entry);
  const { liability_id: debtId } = entry;
  return (
    <View style={styles.notes}>
      {link &&
        (link.txnId ? (
          <NoteLink
            title={t(linkNote(link))}
            onPress={() => router.push({ pathname: '/flow/txn/[id]', params: { id: link.txnId ?? '' } })}
          />
        ) : (
          <Text style={styles.note}>{t(linkNote(link))}</Text>
        ))}
      {!link && !allowed && !locked && (
        <Text style={styles.note}>{t(myRole === 'viewer' ? 'roles.viewerBody' : 'roles.notYours')}</Text>
      )}
      {locked && <Text style={styles.note}>{t('ledgerLock.deleteNote')}</Text>}
      {debtId ? (
        <NoteLink
          title={t('txn.debtLinkedNote')}
          onPress={() => router.push({ pathname: '/liability/[id]', params: { id: debtId } })}
        />
      ) : (
        !isPlain(entry) && (
          <Text style={styles.note}>
            {t('txn.compoundNote', { kind: t(kindLabel(entry)).toLocaleLowerCase() })}
          </Text>
        )
      )}
    </View>
  );
}

const NoteLink = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <TextLink title={title} onPress={onPress} style={styles.link} />
);

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  head: { alignItems: 'center', gap: spacing.xs },
  tile: {
    width: 64,
    height: 64,
    marginBottom: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
  },
  amount: { ...text.num, fontSize: font.h1, lineHeight: 40, fontFamily: fontFamily.extrabold },
  notes: { gap: spacing.md },
  note: { ...text.muted, lineHeight: 20 },
  link: { alignSelf: 'flex-start' },
});
