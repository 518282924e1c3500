/*
 * Draws the last two steps of an import: the progress while entries are saved, and the result with
 * a way to the transactions. Neither component keeps state of its own. The numbers come in as
 * props, so the bar moves only when the parent passes a new count.
 */
import { StyleSheet, Text, View } from 'react-native';

import { monthOf } from '@/core/months';
import { useNumberFormat } from '@/core/number-format';
import { resetTo } from '@/core/routes';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Calculating } from '@/ui/calculating';
import { Card } from '@/ui/card';
import { buttonColumn } from '@/ui/responsive';
import { colors, radius, spacing, text } from '@/ui/theme';

import { ImportHead } from './import-head';
import type { ImportResult } from './import-rows';

/**
 * A total of 0 stands for nothing to measure yet: the bar is empty and an ellipsis takes the place
 * of the numbers.
 */
export function RunningStep({ saved, total }: { saved: number; total: number }) {
  const t = useText();
  const { numUpTo } = useNumberFormat();
  // Rounded down, so that the bar is not full too early: 999 of 1000 gives 99. The test for 0
  // keeps a division of 0 by 0, which is NaN, out of the width and the aria value.
  const percent = total > 0 ? Math.floor((saved / total) * 100) : 0;
  const progress =
    total > 0 ? t('flow.import.progress', { done: numUpTo(saved), total: numUpTo(total) }) : '…';
  return (
    <Card style={styles.card}>
      <Calculating label={t('flow.import.running')} />
      <View role="progressbar" aria-label={progress} aria-valuenow={percent} style={styles.track}>
        <View style={[styles.bar, { width: `${percent}%` }]} />
      </View>
      <Text style={[text.title, styles.centred]}>{progress}</Text>
      <Text style={[text.paragraph, styles.centred]}>{t('flow.import.keepOpen')}</Text>
    </Card>
  );
}

/**
 * The counts arrive as the import returned them, with the file's last day added.
 */
type DoneStepProps = ImportResult & {
  /** The last day of the file. */
  until: string;
};

export function DoneStep({ imported, skipped, wallets, until }: DoneStepProps) {
  const t = useText();
  const { numUpTo } = useNumberFormat();
  // The button opens the month in which the file ends, not only its last day: a file that ends on
  // 14 March leads to the whole of March.
  const { start: from, end: to } = monthOf(until);
  return (
    <>
      <Card style={styles.card}>
        <ImportHead
          icon="Check"
          title={t('flow.import.doneTitle')}
          body={t('flow.import.doneBody', { count: numUpTo(imported), wallets: numUpTo(wallets) })}
        />
        {skipped > 0 && (
          <Text style={[text.paragraph, styles.centred]}>
            {t('flow.import.skipped', { count: numUpTo(skipped) })}
          </Text>
        )}
        <Text style={[text.paragraph, styles.centred]}>{t('flow.import.tagNote')}</Text>
      </Card>
      <Button
        style={[buttonColumn, styles.button]}
        title={t('flow.import.seeTxns')}
        // The present month may have nothing of an older file.
        onPress={() => resetTo({ pathname: '/(flow)/transactions', params: { from, to } })}
      />
    </>
  );
}

/**
 * The bar's width is a percentage of the track around it. The track hides what overflows, which
 * keeps the bar within the rounded ends.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.md },
  track: { height: 8, overflow: 'hidden', borderRadius: radius.pill, backgroundColor: colors.neutral },
  bar: { height: 8, borderRadius: radius.pill, backgroundColor: colors.forest },
  centred: { textAlign: 'center' },
  button: { alignSelf: 'center' },
});
