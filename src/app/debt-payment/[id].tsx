import { useLocalSearchParams, useRouter } from 'expo-router';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoDebtPaymentById } from '@/core/demo-source';
import { isNegativeBalance } from '@/core/repayments';
import { type DebtPaymentDetail, deleteDebtPayment, fetchDebtPaymentDetail } from '@/debts/debt-requests';
import { balanceAfterDelete, movementRights, removalQuestion } from '@/debts/payments';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import {
  ClosedNote,
  EntryActions,
  EntryHead,
  EntryNote,
  EntryNotes,
  EntryPage,
  NotYoursNote,
  useEntry,
} from '@/ledger/entry-page';
import { isLeftToManagers, useLedgerRights } from '@/ledger/entry-rights';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { InfoRows } from '@/ui/info-rows';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useWrite } from '@/ui/write';

export default function DebtPaymentPage() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const payment = useEntry(id, fetchDebtPaymentDetail, demoDetail);
  return (
    <RecordGate
      title="liabilityDetail.payDetailTitle"
      need="read"
      record={payment}
      missing="liabilityDetail.payNotFound"
    >
      {(found) => <PaymentPage payment={found} />}
    </RecordGate>
  );
}

function demoDetail(id: string): DebtPaymentDetail | null {
  const payment = demoDebtPaymentById(id);
  return payment && { ...payment, origin: null };
}

type PaymentProps = { payment: DebtPaymentDetail };

function PaymentPage({ payment }: PaymentProps) {
  const t = useText();
  const repaid = payment.direction === 'Payment';
  return (
    <EntryPage title={t('liabilityDetail.payDetailTitle')}>
      <EntryHead
        debtMode
        entry={{ type: repaid ? 'Out' : 'In', kind: 'DebtPayment', amount: payment.amount }}
        label={t(repaid ? 'liabilityDetail.pay' : 'liabilityDetail.charge')}
      />
      <Actions payment={payment} />
      <Card>
        <Facts payment={payment} />
      </Card>
      <Notes payment={payment} />
    </EntryPage>
  );
}

function Facts({ payment }: PaymentProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { assets, liabilities, members, money } = useApp();
  const { direction, date, interest, note, origin, asset_id: assetId, contributor_id: memberId } = payment;
  const repaid = direction === 'Payment';
  // What is bought with a card goes nowhere in the ledger.
  const byCard = liabilities.find(({ id }) => id === payment.liability_id)?.category === 'CreditCard';

  function source() {
    if (assetId) return assets.find(({ id }) => id === assetId)?.name ?? '—';
    return t(origin ? 'liabilityDetail.payFromFlow' : 'liabilityDetail.payCash');
  }

  return (
    <InfoRows
      rows={[
        { label: t('liabilityDetail.date'), value: formatDate(date) },
        (repaid || assetId !== null || (origin !== null && !byCard)) && {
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

function Actions({ payment }: PaymentProps) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const household = useLedgerRights();
  const rights = movementRights(payment, household);
  const debt = household.liabilities.find(({ id }) => id === payment.liability_id);
  const asset = household.assets.find(({ id }) => id === payment.asset_id);

  async function remove() {
    // Only a charge can be needed so: without a repayment more is owed, not less.
    if (debt && isNegativeBalance(balanceAfterDelete(debt, payment)))
      return confirm({
        title: t('liabilityDetail.deleteChargeBlockedTitle'),
        message: t('liabilityDetail.deleteChargeBlockedMsg'),
        image: SYSTEM.warning,
        confirmLabel: t('common.gotIt'),
        dismissOnly: true,
      });
    const agreed = await confirm({
      title: t('liabilityDetail.deletePayTitle'),
      message: removalQuestion(t, payment, debt, asset) + (payment.origin ? t('txn.extraStays') : ''),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
      danger: true,
    });
    if (agreed) await write(() => deleteDebtPayment(payment.id), { then: leave });
  }

  const openForm = () => router.push({ pathname: '/debt-payment/edit', params: { id: payment.id } });
  return (
    <EntryActions
      busy={busy}
      onEdit={rights.edit ? openForm : undefined}
      onDelete={rights.remove ? () => void remove() : undefined}
    />
  );
}

function Notes({ payment }: PaymentProps) {
  const t = useText();
  const router = useRouter();
  const household = useLedgerRights();
  const { origin } = payment;
  const locked = household.isLocked(payment.date);
  const txnId = origin?.txnId;
  const closedDebt = household.liabilities.find(
    ({ id, status }) => id === payment.liability_id && status === 'Closed',
  );
  return (
    <EntryNotes>
      {locked && <ClosedNote text={t('ledgerLock.payDeleteNote')} date={payment.date} />}
      {closedDebt && movementRights(payment, { ...household, liabilities: [] }).remove && (
        <EntryNote
          text={t('liabilityDetail.payClosedNote', { name: closedDebt.name })}
          onPress={() => router.push({ pathname: '/liability/[id]', params: { id: closedDebt.id } })}
        />
      )}
      {origin && !isLeftToManagers(payment, origin, household) && (
        <EntryNote text={t(origin.mine ? 'liabilityDetail.fromFlow' : 'liabilityDetail.fromFlowOther')} />
      )}
      {txnId && (
        <EntryNote
          text={t('liabilityDetail.fromFlowOpen')}
          onPress={() => router.push({ pathname: '/flow/txn/[id]', params: { id: txnId } })}
        />
      )}
      {!origin && !locked && !household.canEditEntry(payment) && <NotYoursNote />}
    </EntryNotes>
  );
}
