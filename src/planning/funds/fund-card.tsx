/*
 * Draws one fund as a card: a head to press, the saved amount beside the target, a bar and a
 * sentence on how it stands. Amounts, bar and sentence are all read from the one `progress`
 * object, so they agree with each other. Its `state` picks the sentence, the colours and whether
 * the contribute button may show. The sentence is built by a separate function, so the fund sheet
 * can show the same words for a fund that is still being typed.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import { type Translate, useText } from '@/i18n/text';
import { budgetLook } from '@/spending/looks';
import type { Fund } from '@/spending/records';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import type { FundProgress } from './fund-progress';

/** How a fund stands, in a sentence. */
export function fundStatus(
  t: Translate,
  money: (amount: number) => string,
  { state, missing, spent, perMonth, monthsLeft }: FundProgress,
): string {
  // With 60 missing and three months left, 'perMonth' fills in 20, while 'reached', 'missing' and
  // 'dueMissing' fill in the missing sum. The 0 only satisfies the type: fundProgress gives a sum
  // whenever it gives that state.
  const amount = money(state === 'perMonth' ? (perMonth ?? 0) : state === 'spent' ? spent : missing);
  // The state is part of the text key, so a new state needs a text under `flow.fund` as well. The
  // same three values are passed for every state.
  return t(`flow.fund.${state}`, { amount, missing: money(missing), n: monthsLeft ?? 0 });
}

/**
 * `walletName` and `due` arrive ready to show: the card looks up no wallet and formats no date.
 */
type FundCardProps = {
  fund: Fund;
  walletName: string;
  progress: FundProgress;
  /** When the money is needed, as it is written. */
  due: string | null;
  /**
   * Belongs to the head alone. The contribute button lies outside that Pressable, so pressing it
   * does not run this too.
   */
  onPress: () => void;
  /** None where no money can be added. */
  onContribute?: () => void;
};

export function FundCard({ fund, walletName, progress, due, onPress, onContribute }: FundCardProps) {
  const t = useText();
  const { money } = useApp();
  // `saved` is shown as it is, even below zero, while the bar relies on `ratio` being held between
  // 0 and 1 by fundProgress. A ratio of 0.4 gives a width of 40% and a spoken value of 40.
  const { saved, target, ratio, state } = progress;
  return (
    <Card style={styles.card}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={fund.name}
        onPress={onPress}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <HfGlyph look={budgetLook(fund)} size={48} />
        <View style={styles.texts}>
          <Text numberOfLines={2} style={text.title}>
            {fund.name}
          </Text>
          <Text style={text.fine}>
            {dotted(walletName, due !== null && t('flow.fund.dueOn', { date: due }))}
          </Text>
        </View>
        <Icon name="CaretRight" size={18} color={colors.slate} />
      </Pressable>
      <View style={styles.progress}>
        <View style={styles.amounts}>
          <View style={styles.savedBox}>
            <FitText style={styles.saved}>{money(saved)}</FitText>
          </View>
          <Text style={text.muted}>{t('flow.fund.of', { target: money(target) })}</Text>
        </View>
        <View
          accessible
          role="progressbar"
          aria-label={fund.name}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={Math.round(ratio * 100)}
          style={styles.track}
        >
          <View style={[styles.bar, { width: `${ratio * 100}%` }, state === 'reached' && styles.reached]} />
        </View>
      </View>
      <Text style={[text.muted, state === 'dueMissing' && styles.due]}>{fundStatus(t, money, progress)}</Text>
      {state !== 'reached' && onContribute && (
        <Button
          size="sm"
          variant="line"
          title={t('flow.fund.contribute')}
          onPress={onContribute}
          style={styles.contribute}
        />
      )}
    </Card>
  );
}

/**
 * Shared by the track and its fill so that they stay equally high; half of it as the radius rounds
 * the ends fully.
 */
const BAR = 10;

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  progress: { gap: spacing.sm },
  // Beside a long amount there is no room for the target.
  amounts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.sm },
  savedBox: { maxWidth: '100%' },
  saved: { fontSize: font.h2, fontFamily: fontFamily.displaySemibold, color: colors.ink },
  track: { height: BAR, overflow: 'hidden', borderRadius: BAR / 2, backgroundColor: colors.neutral },
  bar: { height: BAR, borderRadius: BAR / 2, backgroundColor: colors.forest },
  reached: { backgroundColor: colors.positive },
  due: { color: colors.warning },
  contribute: { alignSelf: 'flex-start' },
});
