/*
 * Sums up the active subscriptions in one card: the monthly average with their number, the yearly
 * total, the nearest payment and the ring of shares. The totals arrive ready in `summary`, whereas
 * slices and nearest date are worked out here from the same subscriptions and `today`. Each slice
 * is given its name and colour before it goes to the donut, which knows nothing of subscriptions.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import type { Subscription } from '@/spending/records';
import { type SubscriptionOverview, subscriptionSlices } from '@/spending/subscription-costs';
import { nearestDue } from '@/spending/subscription-schedule';
import { Badge } from '@/ui/badge';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { Icon, type IconName } from '@/ui/icon';
import { useRoomForWords } from '@/ui/large-text';
import { chartCategorical, chartOther, colors, radius, spacing, text } from '@/ui/theme';

import type { NextDue } from './due-text';
import { SubscriptionDonut } from './subscription-donut';

type SubscriptionHeroProps = {
  /** With today's prices. */
  subscriptions: readonly Subscription[];
  /**
   * Worked out by the caller, and expected to belong to the same subscriptions and day as the
   * other props.
   */
  summary: SubscriptionOverview;
  today: string;
  nextDue: NextDue;
};

/** What all active subscriptions cost together, and each one's part of it. */
export function SubscriptionHero({ subscriptions, summary, today, nextDue }: SubscriptionHeroProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  // Slices carry ids but no names, so these are looked up by id.
  const nameById = new Map(subscriptions.map(({ id, name }) => [id, name]));
  // A colour belongs to a place in the list and not to a subscription: the first slice takes the
  // first chart colour, and a subscription that changes place changes colour. The id 'other'
  // matches no single subscription, so that slice has a translated name and a colour outside the
  // series.
  const slices = subscriptionSlices(subscriptions, today, chartCategorical.length).map((slice, place) =>
    slice.id === 'other'
      ? { ...slice, name: t('flow.subs.otherSlice'), color: chartOther }
      : { ...slice, name: nameById.get(slice.id) ?? '', color: chartCategorical[place] ?? chartOther },
  );
  // The caller's `nextDue` has its say in this, so the date agrees with what is shown elsewhere
  // from the same function. Where no date comes back, the tile shows a dash.
  const nearest = nearestDue(subscriptions, today, nextDue);
  return (
    <Card style={styles.hero}>
      <View style={styles.head}>
        <Text style={text.muted}>{t('flow.subs.avgTitle')}</Text>
        <View style={styles.line}>
          <View style={styles.amountBox}>
            <FitText style={text.figure}>{money(summary.monthlyAvg)}</FitText>
          </View>
          <View>
            <Badge label={t('flow.subs.forCount', { count: summary.activeCount })} />
          </View>
        </View>
      </View>
      <View style={styles.tiles}>
        <Tile icon="CalendarBlank" label={t('flow.subs.yearTotal')} value={money(summary.yearlyTotal)} />
        <Tile icon="Clock" label={t('flow.subs.nearestDue')} value={nearest ? dateText(nearest) : '—'} />
      </View>
      <SubscriptionDonut slices={slices} />
      <Text style={[text.fine, styles.note]}>{t('flow.subs.donutNote')}</Text>
    </Card>
  );
}

/**
 * A small box with one figure. `useRoomForWords` is a hook although it stands inside the style
 * list, so it has to run on every render and must not be put behind a condition.
 */
function Tile({ icon, label, value }: { icon: IconName; label: string; value: string }) {
  return (
    <View style={[styles.tile, useRoomForWords()]}>
      <View style={styles.tileHead}>
        <Icon name={icon} size={14} color={colors.slate} />
        <Text style={[text.fine, styles.tileLabel]}>{label}</Text>
      </View>
      <FitText style={text.title}>{value}</FitText>
    </View>
  );
}

/**
 * Tiles in one row stretch to the same height. With `space-between`, a label that wraps to two
 * lines in one tile still leaves both values level at the bottom.
 */
const styles = StyleSheet.create({
  hero: { gap: spacing.md },
  head: { gap: spacing.xs },
  // What has no room beside the amount goes below it.
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12, rowGap: spacing.xs },
  amountBox: { maxWidth: '100%' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  tile: {
    minWidth: 0,
    justifyContent: 'space-between',
    gap: spacing.xs,
    paddingVertical: 12,
    paddingHorizontal: 10,
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
  tileHead: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  tileLabel: { flex: 1 },
  note: { textAlign: 'center' },
});
