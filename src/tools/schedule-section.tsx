/*
 * Shows a loan's payment schedule as a table with buttons to turn its pages, and offers the whole
 * schedule as a CSV file. The one piece of state is the page last asked for; the page actually
 * shown is derived from it and the length of the schedule on each render. Both turn buttons count
 * from the page shown and write the state.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { csvMoney, toCsv } from '@/core/csv';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { colors, text } from '@/ui/theme';

import { ExportButton } from './export-button';
import type { LoanPeriod } from './loan-schedule';
import { ToolSection } from './tool-page';
import { cellStyles, ToolTable } from './tool-table';

const PAGE_ROWS = 12;

/** A loan's payments, twelve at a time; the file holds them all. */
export function ScheduleSection({ periods }: { periods: readonly LoanPeriod[] }) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  const decimals = useMoneyDecimals();
  // May lie beyond the end once the schedule gets shorter, so it is not used directly for the
  // rows. With 9 held and 30 periods left, page 2 is shown; when the schedule grows back to 120,
  // page 9 returns.
  const [held, setHeld] = useState(0);
  // A shorter schedule shows its last page; a longer one the former page again.
  const page = Math.min(held, Math.ceil(periods.length / PAGE_ROWS) - 1);
  const from = page * PAGE_ROWS;
  // The last page may be shorter: of 30 periods, page 2 starts at 24 and holds 6.
  const rows = periods.slice(from, from + PAGE_ROWS);

  // Reads `periods` and not `rows`, so the page shown has no effect on the file. It also has the
  // rate and the opening balance, which the table leaves out.
  function csv() {
    const header = [
      t('tools.loan.colPeriod'),
      t('tools.loan.colDate'),
      t('tools.loan.colRate'),
      t('tools.loan.colOpening'),
      t('tools.loan.colPrincipal'),
      t('tools.loan.colInterest'),
      t('tools.loan.colTotal'),
      t('tools.loan.colClosing'),
    ];
    const lines = periods.map((period) => {
      const { opening, principal, interest, total, closing } = period;
      // In the order of the last five headings; both lists must change together.
      const amounts = [opening, principal, interest, total, closing];
      // The date goes out as it is stored, not in the user's display format.
      return [
        period.period,
        period.date,
        period.annualRate,
        ...amounts.map((amount) => csvMoney(amount, decimals)),
      ];
    });
    return toCsv(header, lines);
  }

  // The targets come from the page shown, not the held one: with 9 held and page 2 on screen,
  // going back leads to page 1 at once.
  return (
    <ToolSection
      label={t('tools.loan.secTableLabel')}
      title={t('tools.loan.secTableTitle')}
      right={
        <View style={styles.pager}>
          <Turn label={t('common.back')} icon="CaretLeft" to={page - 1} open={page > 0} onTurn={setHeld} />
          <Turn
            label={t('common.next')}
            icon="CaretRight"
            to={page + 1}
            open={from + PAGE_ROWS < periods.length}
            onTurn={setHeld}
          />
        </View>
      }
    >
      <Text style={text.fine}>
        {t('tools.loan.pageOf', { from: from + 1, to: from + rows.length, total: periods.length })}
      </Text>
      <ToolTable
        columns={[
          { title: t('tools.loan.colPeriod'), text: ({ period }) => String(period) },
          { title: t('tools.loan.colDate'), text: ({ date }) => dateText(date) },
          { title: t('tools.loan.colPrincipal'), text: ({ principal }) => money(principal) },
          {
            title: t('tools.loan.colInterest'),
            text: ({ interest }) => money(interest),
            style: cellStyles.cost,
          },
          { title: t('tools.loan.colTotal'), text: ({ total }) => money(total), style: cellStyles.strong },
          { title: t('tools.loan.colClosing'), text: ({ closing }) => money(closing) },
        ]}
        rows={rows}
      />
      <ExportButton tool="loan" csv={csv} />
    </ToolSection>
  );
}

type TurnProps = {
  label: string;
  icon: 'CaretLeft' | 'CaretRight';
  /**
   * Counted from 0. It can point outside the schedule, such as −1 on the first page, but the
   * button is disabled then.
   */
  to: number;
  /** Whether there is such a page. */
  open: boolean;
  onTurn: (page: number) => void;
};

/**
 * Icon and hit area only; the label is read out by screen readers and not drawn.
 */
function Turn({ label, icon, to, open, onTurn }: TurnProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={!open}
      hitSlop={4}
      onPress={() => onTurn(to)}
      style={({ pressed }) => [styles.turn, pressed && styles.pressed]}
    >
      <Icon name={icon} size={18} color={open ? colors.forest : colors.grey400} />
    </Pressable>
  );
}

/**
 * The radius is half the side of the button, which makes it round.
 */
const styles = StyleSheet.create({
  pager: { flexDirection: 'row', gap: 8 },
  turn: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: colors.neutral,
  },
  pressed: { opacity: 0.6 },
});
