import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useErrorText } from '@/core/errors';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { fetchSubscriptions, type SubscriptionLists } from '@/spending/planning-requests';
import { priceChanges, subscriptionSummary, withCurrentPrices } from '@/spending/subscription-costs';
import { activeOn } from '@/spending/subscription-schedule';
import { Card } from '@/ui/card';
import { ErrorBanner } from '@/ui/error-banner';
import { FoldHead } from '@/ui/fold-head';
import { Icon } from '@/ui/icon';
import { NewItemCard } from '@/ui/new-item-card';
import { TabCard } from '@/ui/section';
import { SkeletonScreen } from '@/ui/skeleton';
import { Split } from '@/ui/split';
import { colors, spacing, text } from '@/ui/theme';

import { useNextDue } from './due-text';
import { SubscriptionCalendar } from './subscription-calendar';
import { SubscriptionHero } from './subscription-hero';
import { SubscriptionInsights } from './subscription-insights';
import { SubscriptionRows, type SubscriptionRowsProps } from './subscription-rows';
import { SubscriptionSheet } from './subscription-sheet';

/** The person's subscriptions: what they cost, when they are due, and a way to enter another. */
export function SubscriptionsPanel() {
  const errorText = useErrorText();
  const { data, error, waiting, reload } = useRead('subscriptions', fetchSubscriptions);
  const [adding, setAdding] = useState(false);
  if (waiting) return <SkeletonScreen parts={['summary', 'cards']} />;
  return (
    <>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {data && <Subscriptions lists={data} onAdd={() => setAdding(true)} />}
      <SubscriptionSheet
        visible={adding}
        subscription={null}
        onClose={() => setAdding(false)}
        onSaved={reload}
      />
    </>
  );
}

type SubscriptionsProps = { lists: SubscriptionLists; onAdd: () => void };

function Subscriptions({ lists: { subs, prices }, onAdd }: SubscriptionsProps) {
  const t = useText();
  const [tab, setTab] = useState<'list' | 'calendar'>('list');
  const day = useToday();
  const priced = withCurrentPrices(subs, prices, day);
  const active = priced.filter((subscription) => activeOn(subscription, day));
  const cancelled = priced.filter((subscription) => !activeOn(subscription, day));
  const summary = subscriptionSummary(priced, prices, day);
  const nextDue = useNextDue();
  const insights = (
    <SubscriptionInsights
      subscriptions={priced}
      summary={summary}
      changes={priceChanges(subs, prices)}
      today={day}
      nextDue={nextDue}
    />
  );

  const list = (
    <View style={styles.column}>
      <TabCard
        tabs={[
          { key: 'list', label: t('flow.subs.tabList') },
          { key: 'calendar', label: t('flow.subs.tabCalendar') },
        ]}
        active={tab}
        onChange={setTab}
      >
        {tab === 'calendar' ? (
          <SubscriptionCalendar subs={subs} prices={prices} today={day} />
        ) : active.length > 0 ? (
          <SubscriptionRows subscriptions={active} nextDue={nextDue} />
        ) : (
          <Text style={text.muted}>{t('flow.subs.noActive')}</Text>
        )}
      </TabCard>
      {tab === 'list' && (
        <>
          <NewItemCard
            icon={<Icon name="CalendarCheck" color={colors.forest} />}
            subtitle={t(active.length > 0 ? 'flow.subs.addSub' : 'flow.subs.addFirstSub')}
            a11y={t('flow.subs.add')}
            onPress={onAdd}
          />
          {cancelled.length > 0 && <Cancelled subscriptions={cancelled} nextDue={nextDue} />}
        </>
      )}
    </View>
  );
  if (active.length === 0)
    return (
      <>
        {insights}
        {list}
      </>
    );
  return (
    <Split
      left={
        <View style={styles.column}>
          <SubscriptionHero subscriptions={priced} summary={summary} today={day} nextDue={nextDue} />
          {insights}
        </View>
      }
      right={list}
    />
  );
}

/** Folded away until somebody looks for one. */
function Cancelled({ subscriptions, nextDue }: SubscriptionRowsProps) {
  const t = useText();
  const [open, setOpen] = useState(false);
  return (
    <View style={styles.cancelled}>
      <FoldHead
        title={t('flow.subs.cancelledGroup', { n: subscriptions.length })}
        open={open}
        onToggle={() => setOpen(!open)}
      />
      {open && (
        <Card>
          <SubscriptionRows subscriptions={subscriptions} nextDue={nextDue} />
        </Card>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.lg },
  cancelled: { gap: spacing.sm },
});
