import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { calendarDayOf, clockOf } from '@/core/dates';
import { useDateFormat } from '@/core/date-pattern';
import type { useFxQuote } from '@/core/exchange-rate';
import { formatRate, useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { familiarPair } from '@/core/rate-direction';
import { useText } from '@/i18n/text';
import { TextLink } from '@/ui/text-link';
import { colors, radius, spacing, text } from '@/ui/theme';

type FxRateNoteProps = {
  from: string;
  to: string;
  fx: ReturnType<typeof useFxQuote>;
  showApply: boolean;
  onApply: () => void;
  /** In place of the note that the amount stays fixed. */
  note?: string;
  applyLabel?: string;
  /** The entry's date when it lies before today: the rate of today may not fit it. */
  pastDate?: string | null;
  /** What the person would type by hand. */
  subject?: 'amount' | 'rate';
};

/** Under a field that a fetched exchange rate fills in: which rate, from when, and what it is used for. */
export function FxRateNote({ from, to, fx, subject = 'amount', ...quoted }: FxRateNoteProps) {
  const t = useText();
  if (fx.loading)
    return (
      <View style={styles.box}>
        <View style={styles.waiting}>
          <ActivityIndicator size="small" color={colors.green} />
          <Text style={text.fine}>{t('fx.loading', { from, to })}</Text>
        </View>
        {/* What is to stand here has its room already, so that nothing below it moves. */}
        <View aria-hidden style={styles.unseen}>
          <Usage to={to} when="00:00" note={quoted.note} />
        </View>
      </View>
    );
  if (fx.fail) {
    const missing = fx.fail === 'unavailable' ? 'fx.unavailable' : 'fx.failed';
    return (
      <View style={styles.box}>
        <Text style={text.fine}>{t(subject === 'rate' ? `${missing}Rate` : missing, { from, to })}</Text>
        {fx.fail === 'error' && <TextLink title={t('common.retry')} onPress={fx.retry} atStart />}
      </View>
    );
  }
  return fx.quote && <Quote from={from} to={to} quote={fx.quote} {...quoted} />;
}

type QuoteProps = Omit<FxRateNoteProps, 'fx' | 'subject'> & {
  quote: NonNullable<FxRateNoteProps['fx']['quote']>;
};

function Quote({ from, to, quote, showApply, onApply, note, applyLabel, pastDate }: QuoteProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { locale } = useNumberFormat();
  const pair = familiarPair(quote.rate, from, to);
  const today = useToday();
  const when =
    calendarDayOf(quote.fetchedAt) === today
      ? clockOf(quote.fetchedAt)
      : `${clockOf(quote.fetchedAt)} · ${dateText(quote.fetchedAt)}`;
  return (
    <View style={styles.box}>
      <Text style={[text.fine, styles.rate]}>
        {t('fx.rateLine', { from: pair.unit, to: pair.per, rate: formatRate(pair.value, locale) })}
      </Text>
      <Usage to={to} when={when} note={note} />
      {pastDate && (
        <Text style={[text.fine, styles.warning]}>{t('fx.pastNote', { date: dateText(pastDate), to })}</Text>
      )}
      {showApply && <TextLink title={applyLabel ?? t('fx.useRate')} onPress={onApply} atStart />}
    </View>
  );
}

type UsageProps = { to: string; when: string; note: string | undefined };

/** How old the rate is, and what it is used for. */
function Usage({ to, when, note }: UsageProps) {
  const t = useText();
  const asOf = t('fx.asOf', { when });
  // Chinese and Japanese sentences follow each other without a space.
  const space = /[。！？]$/.test(asOf) ? '' : ' ';
  return <Text style={text.fine}>{asOf + space + (note ?? t('fx.lockNote', { to }))}</Text>;
}

const styles = StyleSheet.create({
  waiting: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  box: { gap: spacing.xs, padding: 12, borderRadius: radius.md, backgroundColor: colors.cloud },
  unseen: { opacity: 0 },
  rate: { color: colors.ink },
  warning: { color: colors.warning },
});
