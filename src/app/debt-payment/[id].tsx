import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoDebtPaymentById } from '@/core/demo-source';
import { useRead } from '@/core/read';
import type { DebtPayment } from '@/core/records';
import { deleteDebtPayment, fetchDebtPaymentById } from '@/debts/debt-requests';
import { balanceAfterDelete } from '@/debts/payments';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { isNegativeBalance } from '@/ledger/overpays';
import { type DebtPaymentOrigin, type EntryLink, fetchDebtPaymentLink } from '@/spending/wealth-requests';
import { Card, FitText } from '@/ui';
import { TxnIcon } from '@/ui/category-icons';
import { useConfirm } from '@/ui/confirm';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { InfoRows } from '@/ui/info-rows';
import { useLeaveScreen } from '@/ui/leave-screen';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function DebtPaymentDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const router = useRouter();
  const read = useRead(
    id ?? null,
    () => fetchDebtPaymentById(id),
    () => demoDebtPaymentById(id),
  );
  // An entry that was seen and is gone has been deleted, here or by somebody else: it shows until the screen has closed.
  const [seen, setSeen] = useState<DebtPayment | null>(null);
  if (read.data && read.data !== seen) setSeen(read.data);
  const gone = read.data === null && seen?.id === id && router.canGoBack();
  useEffect(() => {
    if (gone) router.back();
  }, [gone, router]);
  return (
    <RecordGate
      title="liabilityDetail.payDetailTitle"
      need="read"
      record={gone && seen ? seen : read}
      missing="liabilityDetail.payNotFound"
    >
      {(payment) => <PaymentPage payment={payment} />}
    </RecordGate>
  );
}

type Link = EntryLink<DebtPaymentOrigin> | null;

function PaymentPage({ payment }: { payment: DebtPayment }) {
  const t = useText();
  // Without an answer the entry counts as made here.
  const { data: link = null, waiting } = useRead(
    payment.id,
    () => fetchDebtPaymentLink(payment.id),
    () => null,
  );
  const fromSpending = link?.dir === 'flow';
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <Stack.Screen options={{ title: t('liabilityDetail.payDetailTitle') }} />
      <Head payment={payment} />
      {!waiting && !fromSpending && <Actions payment={payment} />}
      <Card>
        <Facts payment={payment} fromSpending={fromSpending} />
      </Card>
      {!waiting && <Notes payment={payment} link={fromSpending ? link : null} />}
    </ScrollView>
  );
}

function Head({ payment: { direction, amount } }: { payment: DebtPayment }) {
  const t = useText();
  const { money } = useApp();
  const repaid = direction === 'Payment';
  const ink = repaid ? colors.positive : colors.danger;
  return (
    <View style={styles.head}>
      <View style={[styles.tile, { backgroundColor: repaid ? colors.positiveSoft : colors.dangerSoft }]}>
        <TxnIcon type={repaid ? 'Out' : 'In'} kind="DebtPayment" size={28} color={ink} />
      </View>
      <Text style={text.muted}>{t(repaid ? 'liabilityDetail.pay' : 'liabilityDetail.charge')}</Text>
      <FitText style={[styles.amount, { color: ink }]}>{`${repaid ? '−' : '+'} ${money(amount)}`}</FitText>
    </View>
  );
}

function Facts({ payment, fromSpending }: { payment: DebtPayment; fromSpending: boolean }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { assets, members, money } = useApp();
  const { direction, date, interest, note, asset_id: assetId, contributor_id: memberId } = payment;
  const repaid = direction === 'Payment';

  function source() {
    if (assetId) return assets.find(({ id }) => id === assetId)?.name ?? '—';
    return t(fromSpending ? 'liabilityDetail.payFromFlow' : 'liabilityDetail.payCash');
  }

  return (
    <InfoRows
      rows={[
        { label: t('liabilityDetail.date'), value: formatDate(date) },
        (repaid || assetId !== null || fromSpending) && {
          label: t(repaid ? 'liabilityDetail.paySource' : 'liabilityDetail.borrowedInto'),
          value: source(),
        },
        repaid &&
          (interest ?? 0) > 0 && {
            label: t('liabilityDetail.interestPortionRead'),
            value: money(interest ?? 0),
            figure: true,
          },
        { label: t('txn.performedBy'), value: members.find(({ id }) => id === memberId)?.name ?? '—' },
        { label: t('assetDetail.notes'), value: note || '—' },
      ]}
    />
  );
}

function Actions({ payment }: { payment: DebtPayment }) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { isLocked } = useLedgerLock();
  const { liabilities, canEditEntry } = useApp();
  const debt = liabilities.find(({ id }) => id === payment.liability_id);
  const deletable = !isLocked(payment.date) && debt?.status !== 'Closed';

  async function remove() {
    // Only a charge can be needed so: without a repayment more is owed, not less.
    if (debt && isNegativeBalance(balanceAfterDelete(debt.current_balance, payment)))
      return confirm({
        title: t('liabilityDetail.deleteChargeBlockedTitle'),
        message: t('liabilityDetail.deleteChargeBlockedMsg'),
        image: SYSTEM.warning,
        confirmLabel: t('common.gotIt'),
        dismissOnly: true,
      });
    const agreed = await confirm({
      title: t('liabilityDetail.deletePayTitle'),
      message: t('liabilityDetail.deletePayMsg'),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
      danger: true,
    });
    if (agreed) await write(() => deleteDebtPayment(payment.id), { then: leave });
  }

  if (!canEditEntry(payment)) return null;
  return (
    <RoundActions>
      <RoundAction
        icon={<Icon name="PencilSimple" color={colors.forest} />}
        label={t('common.edit')}
        onPress={() => router.push({ pathname: '/debt-payment/edit', params: { id: payment.id } })}
        disabled={busy}
      />
      {deletable && (
        <RoundAction
          danger
          icon={<Icon name="X" color={colors.white} />}
          label={t('common.delete')}
          onPress={() => void remove()}
          disabled={busy}
        />
      )}
    </RoundActions>
  );
}

/** Where the entry comes from, and why it may not be changed here. */
function Notes({ payment, link }: { payment: DebtPayment; link: Link }) {
  const t = useText();
  const router = useRouter();
  const { canEditEntry, myRole } = useApp();
  const { isLocked } = useLedgerLock();
  const locked = isLocked(payment.date);
  const txnId = link?.txnId;
  return (
    <View style={styles.notes}>
      {locked && <Text style={styles.note}>{t('ledgerLock.payDeleteNote')}</Text>}
      {link && (
        <Text style={styles.note}>
          {t(link.mine ? 'liabilityDetail.fromFlow' : 'liabilityDetail.fromFlowOther')}
        </Text>
      )}
      {txnId && (
        <TextLink
          title={t('liabilityDetail.fromFlowOpen')}
          onPress={() => router.push({ pathname: '/flow/txn/[id]', params: { id: txnId } })}
          style={styles.link}
        />
      )}
      {!link && !locked && !canEditEntry(payment) && (
        <Text style={styles.note}>{t(myRole === 'viewer' ? 'roles.viewerBody' : 'roles.notYours')}</Text>
      )}
    </View>
  );
}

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
