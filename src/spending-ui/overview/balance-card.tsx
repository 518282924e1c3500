/*
 * Draws a headline amount with a split bar below it, either for the wallets in view or for one
 * credit card. `BalanceCard` makes the choice: with `card` set it hands over to `CardDebt`,
 * otherwise it draws the change and the spent share itself. Both put their parts inside `Frame`,
 * which swaps figure and children for a skeleton while loading. Amounts are formatted by the
 * helpers of `useApp`, and `hideBalances` is also read here to keep colours and arrows neutral.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { BalancesButton } from '@/overview/balances-button';
import { cardSummary } from '@/spending/cards';
import { usedSplit } from '@/spending/totals';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { Skeleton } from '@/ui/skeleton-block';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { SplitBar } from './split-bar';

/**
 * Decides what stands under a card's figure: the bar needs a limit, and without one the setup
 * button takes its place if `onSetup` is given.
 */
type CardTerms = {
  limit: number | null;
  /**
   * Picks the wording of the setup button only: set a limit when true, link the card when false.
   */
  linked: boolean;
  /** Opens the card's settings; null where the person may not change them. */
  onSetup: (() => void) | null;
};

/**
 * With `card` set, only `loading` and `balanceValue` are still used; the ready text, the change
 * and the spending are ignored.
 */
type BalanceCardProps = {
  loading: boolean;
  balance: string;
  /**
   * The number behind the sums and the sign tests, while `balance` is printed as it comes. The
   * caller has to keep the two in step.
   */
  balanceValue: number;
  /** Since `vsDate`; null where nothing can be compared. */
  change: number | null;
  /**
   * Put into the sentence unchanged, so it has to arrive formatted for reading.
   */
  vsDate: string;
  spent: number;
  /** What was spent is of days gone by, the balance never is. */
  past: boolean;
  /** When the view is one credit card. */
  card: CardTerms | null;
};

/** What the wallets in view hold, and what was spent of it. */
export function BalanceCard({ card, ...props }: BalanceCardProps) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const { pct } = useNumberFormat();
  const { loading, balance, balanceValue, change, vsDate, spent, past } = props;
  // Stays below the hooks, so that they run in the same order whether or not a card is in view.
  if (card) return <CardDebt loading={loading} balance={balanceValue} {...card} />;
  // Can come back empty, and then the bar is left out. Otherwise `usedPct` is the left share and
  // 100 less that is read out as the right one: 30 gives 30 and 70.
  const used = usedSplit(spent, balanceValue);
  // Red would give away a negative balance even with the amounts hidden, so hiding turns it off:
  // −20 is overdrawn when shown and drawn like any other balance when hidden.
  const overdrawn = balanceValue < 0 && !hideBalances;
  return (
    <Frame label={t('flow.overview.balance')} value={balance} loading={loading}>
      {change !== null && (
        <View style={styles.change}>
          <Change change={change} />
          <Text style={text.fine}>{t('flow.overview.balanceVs', { date: vsDate })}</Text>
        </View>
      )}
      {used && (
        <SplitBar
          left={{ label: t('flow.overview.used'), value: money(spent) }}
          right={{
            label: t(past ? 'flow.overview.barBalanceNow' : 'flow.overview.barBalance'),
            value: money(balanceValue),
            danger: overdrawn,
          }}
          leftPct={used.usedPct}
          leftColor={overdrawn ? colors.danger : colors.forest}
          a11y={t('flow.overview.usedShare', {
            used: pct(used.usedPct, 0),
            left: pct(100 - used.usedPct, 0),
          })}
        />
      )}
    </Frame>
  );
}

/**
 * A pill with the signed difference, whose arrow and colours come from one entry of `looks`.
 */
function Change({ change }: { change: number }) {
  const { signedMoney, hideBalances } = useApp();
  // Hidden balances are tested first, so neither arrow nor colour tells the direction. Next,
  // anything under half a cent counts as unchanged: 0.004 is grey, 0.01 goes up and −2 goes down.
  const look = hideBalances || Math.abs(change) < 0.005 ? looks.same : change > 0 ? looks.up : looks.down;
  return (
    <View style={[styles.pill, { backgroundColor: look.fill }]}>
      {look.icon && <Icon name={look.icon} size={14} weight="bold" color={look.ink} />}
      <Text style={[styles.pillText, { color: look.ink }]}>{signedMoney(change)}</Text>
    </View>
  );
}

/**
 * A null icon leaves the arrow out. `as const` keeps the icon names as literal types instead of
 * plain strings.
 */
const looks = {
  same: { icon: null, fill: colors.neutral, ink: colors.slate },
  up: { icon: 'ArrowUp', fill: colors.positiveSoft, ink: colors.positive },
  down: { icon: 'ArrowDown', fill: colors.dangerSoft, ink: colors.danger },
} as const;

/**
 * `balance` is the signed number, not the ready text: above zero the card holds credit, and
 * `cardSummary` works out the debt from it.
 */
type CardDebtProps = CardTerms & { loading: boolean; balance: number };

/** What is owed on a credit card, and what is left of its limit. */
function CardDebt({ loading, balance, limit, linked, onSetup }: CardDebtProps) {
  const t = useText();
  const { money } = useApp();
  const { pct } = useNumberFormat();
  // The rest lands in `card`, so the limit shown further down is the one `cardSummary` returns,
  // not the prop passed in.
  const { debt, available, usedPct, ...card } = cardSummary(balance, limit);
  // Switches label and figure together. A balance of 12 is shown as credit of 12, while 0.004
  // still falls under the debt label, so a rounding remainder is not called credit.
  const inCredit = balance > 0.005;
  // The bar needs share, available amount and limit all present; the checks also narrow the types
  // for `money` and `pct`. It turns red from 100 percent on. If one is missing and `onSetup` is
  // null, nothing follows the figure.
  return (
    <Frame
      label={t(inCredit ? 'flow.card.creditLabel' : 'flow.card.debtLabel')}
      value={money(inCredit ? balance : debt)}
      loading={loading}
    >
      {usedPct !== null && available !== null && card.limit !== null ? (
        <>
          <SplitBar
            left={{ label: t('flow.card.used'), value: money(debt) }}
            right={{ label: t('flow.card.available'), value: money(available) }}
            leftPct={usedPct}
            leftColor={usedPct >= 100 ? colors.danger : colors.forest}
            a11y={t('flow.card.usedOfLimit', { pct: pct(usedPct, 0) })}
          />
          <Text style={text.fine}>{t('flow.card.limitOf', { amount: money(card.limit) })}</Text>
        </>
      ) : (
        onSetup && (
          <Pressable
            accessibilityRole="button"
            onPress={onSetup}
            style={({ pressed }) => [styles.setup, pressed && styles.pressed]}
          >
            <Text style={styles.setupLabel}>{t(linked ? 'flow.card.setLimit' : 'flow.card.linkCta')}</Text>
            <Icon name="CaretRight" size={16} color={colors.forest} />
          </Pressable>
        )
      )}
    </Frame>
  );
}

/**
 * `value` is finished text; `Frame` does no formatting of its own.
 */
type FrameProps = { label: string; value: string; loading: boolean; children: ReactNode };

/**
 * The label and the balances button stay in place while loading. The children are left out along
 * with the figure, so no bar or change is drawn from numbers that are still loading.
 */
function Frame({ label, value, loading, children }: FrameProps) {
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text style={styles.label}>{label}</Text>
        <BalancesButton on="page" />
      </View>
      {loading ? (
        <Skeleton width="55%" height={34} />
      ) : (
        <>
          <FitText minimumFontScale={0.5} style={text.figure}>
            {value}
          </FitText>
          {children}
        </>
      )}
    </Card>
  );
}

/**
 * `flexShrink` lets a long label give way to the button beside it, and `minHeight` keeps the setup
 * row tall enough to tap.
 */
const styles = StyleSheet.create({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.md },
  label: { flexShrink: 1, fontSize: font.body, fontFamily: fontFamily.medium, color: colors.slate },
  change: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 3,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  pillText: { fontSize: font.tiny, fontFamily: fontFamily.semibold },
  setup: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  setupLabel: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
  pressed: { opacity: 0.6 },
});
