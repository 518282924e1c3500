import { Stack, useLocalSearchParams } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { QuickAddPrefill } from '@/entry/entry-form';
import { QuickAddSheet } from '@/entry/quick-add-sheet';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { useNextDue, useNextDueText } from '@/planning/subscriptions/due-text';
import { PriceHistory } from '@/planning/subscriptions/price-history';
import { SubscriptionActions } from '@/planning/subscriptions/subscription-actions';
import { SubscriptionSheet } from '@/planning/subscriptions/subscription-sheet';
import { useSubscriptionLook } from '@/planning/subscriptions/use-subscription-look';
import { refreshFlowReminders } from '@/reminders/flow-reminders';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import { DUE_REACH_DAYS, paymentDue } from '@/spending/payment-due';
import { usePayments } from '@/spending/payments';
import { fetchSubscription, type PricedSubscription } from '@/spending/planning-requests';
import type { Subscription, SubscriptionPrice } from '@/spending/records';
import { comparablePrices, priceOn } from '@/spending/subscription-costs';
import { activeOn, monthlyEquivalent, yearlyEquivalent } from '@/spending/subscription-schedule';
import { LedgerScreen } from '@/spending-ui/ledger-screen';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { useReadWithLedger } from '@/spending-ui/use-read-with-ledger';
import { useAfterSheet } from '@/ui/after-sheet';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { ErrorBanner } from '@/ui/error-banner';
import { InfoRows } from '@/ui/info-rows';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageScrollView } from '@/ui/page-scroll-view';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { spacing, text } from '@/ui/theme';

export default function FlowSubscriptionDetail() {
  return (
    <LedgerScreen>
      <Found />
    </LedgerScreen>
  );
}

function Found() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const errorText = useErrorText();
  const read = useRead(id ?? null, () => fetchSubscription(id));
  const [deleting, setDeleting] = useState<PricedSubscription | null>(null);
  const found = useReadWithLedger(read);
  const record = deleting ?? found;
  return (
    <RecordGate need="read" title="flow.subs.detailTitle" record={record} missing="errors.notFound">
      {(priced) => (
        <SubscriptionPage
          {...priced}
          onReload={read.reload}
          onDeleting={(begun) => setDeleting(begun ? priced : null)}
          problem={
            read.error && <ErrorBanner message={errorText(read.error)} onRetry={() => void read.reload()} />
          }
        />
      )}
    </RecordGate>
  );
}

type SubscriptionPageProps = Omit<PricedSubscription, 'id'> & {
  /** Why what is shown may be out of date. */
  problem: ReactNode;
  onReload: () => Promise<void>;
  onDeleting: (deleting: boolean) => void;
};

function SubscriptionPage({ subscription, prices, problem, onReload, onDeleting }: SubscriptionPageProps) {
  const t = useText();
  const leave = useLeaveScreen();
  const [editing, setEditing] = useState(false);
  const [payment, setPayment] = useState<QuickAddPrefill | null>(null);
  const logPayment = usePaymentLogging(subscription, prices, setPayment);
  const day = useToday();
  const { name, note } = subscription;
  const price = priceOn(prices, day, subscription.amount);
  function closePayment() {
    setPayment(null);
    refreshFlowReminders(); // Nobody is told of what they have paid.
  }

  return (
    <>
      <Stack.Screen options={{ title: name }} />
      <PageScrollView contentContainerStyle={styles.page}>
        {problem}
        <Hero subscription={subscription} price={price} />
        <Card>
          <Facts subscription={subscription} price={price} today={day} />
        </Card>
        {note ? (
          <Card style={styles.card}>
            <Text style={text.muted}>{t('flow.add.note')}</Text>
            <Text selectable style={text.body}>
              {note}
            </Text>
          </Card>
        ) : null}
        <Card style={styles.card}>
          <Text style={text.muted}>{t('flow.subs.history')}</Text>
          <PriceHistory prices={comparablePrices(subscription, prices)} />
        </Card>
        <View style={styles.actions}>
          <SubscriptionActions
            subscription={subscription}
            today={day}
            onLog={logPayment && (() => void logPayment())}
            onEdit={() => setEditing(true)}
            onChanged={onReload}
            onDeleting={onDeleting}
            onDeleted={leave}
          />
          {activeOn(subscription, day) && (
            <Text style={[text.fine, styles.note]}>{t('flow.subs.recordNote')}</Text>
          )}
        </View>
      </PageScrollView>
      <SubscriptionSheet
        visible={editing}
        subscription={subscription}
        prices={prices}
        onClose={() => setEditing(false)}
        onSaved={onReload}
      />
      <QuickAddSheet visible={payment !== null} prefill={payment} onClose={closePayment} />
    </>
  );
}

function Hero({ subscription, price }: { subscription: Subscription; price: number }) {
  const t = useText();
  const { money } = useApp();
  const lookOf = useSubscriptionLook();
  return (
    <RecordHead picture={<HfGlyph look={lookOf(subscription)} size={HEAD_PICTURE} />} figure={money(price)}>
      <Text style={text.muted}>{t(`flow.subs.per.${subscription.cycle}`)}</Text>
    </RecordHead>
  );
}

type FactsProps = { subscription: Subscription; price: number; today: string };

function Facts({ subscription, price, today: day }: FactsProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  const { categoryById } = useHf();
  const categoryLabel = useCategoryLabel();
  const nextDueText = useNextDueText(useNextDue());
  const { cycle, cancelled_on: end, share_kind: shareKind, shared_with: sharedWith } = subscription;
  const category = categoryById.get(subscription.category_id ?? '');
  return (
    <InfoRows
      rows={[
        { label: t('flow.subs.cycleLabel'), value: t(`flow.subs.cycle.${cycle}`) },
        activeOn(subscription, day)
          ? { label: t('flow.subs.nextDue'), value: nextDueText(subscription).text }
          : { label: t('flow.subs.cancelledLabel'), value: dateText(end) },
        { label: t('flow.subs.perMonth'), value: money(monthlyEquivalent(price, cycle)), figure: true },
        { label: t('flow.subs.perYear'), value: money(yearlyEquivalent(price, cycle)), figure: true },
        { label: t('flow.subs.shareLabel'), value: t(`flow.subs.share.${shareKind}`) },
        shareKind === 'shared' && { label: t('flow.subs.sharedWith'), value: sharedWith },
        category ? { label: t('flow.add.category'), value: categoryLabel(category) } : null,
      ]}
    />
  );
}

/** Begins an entry for the payment that is due by now; when that was made, it asks whether the next one is meant. */
function usePaymentLogging(
  subscription: Subscription,
  prices: readonly SubscriptionPrice[],
  onBegin: (entry: QuickAddPrefill) => void,
) {
  const t = useText();
  const dateText = useDateFormat();
  const confirm = useConfirm();
  const afterQuestion = useAfterSheet();
  const { myCategories } = useHf();
  const day = useToday();
  const entries = usePayments(addDays(day, -DUE_REACH_DAYS), addDays(day, DUE_REACH_DAYS));
  // Until the entries are read nobody knows which payments were made.
  if (entries.loading) return undefined;
  return async () => {
    const { amount, category_id: category, name, wallet_id: walletId } = subscription;
    const { due, date, paidOn, dueOn } = paymentDue(subscription, prices, entries.rows, day);
    const bills = myCategories.find(
      ({ kind, default_key: key, hidden }) => kind === 'expense' && key === 'bills' && !hidden,
    );
    const entry = {
      amount: priceOn(prices, due, amount),
      date,
      categoryId: category ?? bills?.id ?? null,
      note: name,
      walletId,
      pays: (paid: string) => `${subscription.id} ${dueOn(paid)}`,
    };
    if (!paidOn) return onBegin(entry);
    const further = await confirm({
      title: t('flow.subs.paidTitle'),
      message: t('flow.subs.paidMsg', { name, date: dateText(paidOn), due: dateText(due) }),
      confirmLabel: t('flow.subs.paidLog'),
    });
    if (further) afterQuestion(() => onBegin(entry));
  };
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  card: { gap: spacing.sm },
  actions: { gap: spacing.md, paddingVertical: spacing.md },
  note: { textAlign: 'center' },
});
