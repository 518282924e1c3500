/*
 * Edits the successive interest rates of a loan, one row for each, with buttons to add and remove
 * rows. It holds no state of its own: each edit builds a new list and hands it to onChange, and
 * the result comes back through the rows. Edits find their row by id, while the position decides
 * whether a row has a field for its months and which warnings it shows.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { parsePercentInput } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { fieldStyles } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { type RateRow, withRate } from './loan-form';
import { PctInput, UnitInput } from './tool-inputs';

type RateRowsProps = {
  /**
   * An index into the rows, not an id. The row at this place carries the warning that the ones
   * after it are empty.
   */
  rows: readonly RateRow[];
  /** The row after which the others count for nothing, or −1. */
  swallowing: number;
  /**
   * Gets the whole new list, not just the row that changed.
   */
  onChange: (rows: RateRow[]) => void;
};

/** The rates of a loan one after the other; the last one has no end of its own. */
export function RateRows({ rows, swallowing, onChange }: RateRowsProps) {
  const t = useText();
  // Replaces one row by a copy with the changes; the other rows stay the same objects in the same
  // order.
  const change = (id: number, changes: Partial<RateRow>) =>
    onChange(rows.map((row) => (row.id === id ? { ...row, ...changes } : row)));
  // The only row can't be removed, so the list never becomes empty from here.
  const single = rows.length === 1;
  // The first one is without a rate only while another is being typed.
  const lacksRate = (rate: string, place: number) =>
    place > 0 && (swallowing < 0 || place <= swallowing) && parsePercentInput(rate) === null;
  // With four rows and `swallowing` at 1, a missing rate is reported for the second row but not
  // for the third and fourth, which count for nothing anyway; at −1 every row after the first is
  // checked. When the last row is removed, the one before it shows the fixed text in place of its
  // months, though the typed months stay in the row.
  return (
    <>
      <Text style={text.fine}>{t('tools.loan.phaseIntro')}</Text>
      {rows.map(({ id, months, rate }, place) => (
        <View key={id} style={styles.block}>
          {place === 0 && (
            <View aria-hidden style={styles.row}>
              <Text style={[fieldStyles.label, styles.grow]}>{t('tools.loan.phaseMonths')}</Text>
              <Text style={[fieldStyles.label, styles.grow]}>{t('tools.loan.colRate')}</Text>
              <View style={styles.besides} />
            </View>
          )}
          <View style={styles.row}>
            <View style={styles.grow}>
              {place === rows.length - 1 ? (
                <View style={[fieldStyles.box, styles.rest]}>
                  <Text style={styles.restText}>{t('tools.loan.phaseRest')}</Text>
                </View>
              ) : (
                <UnitInput
                  value={months}
                  onChange={(typed) => change(id, { months: typed })}
                  label={t('tools.loan.phaseMonths')}
                  placeholder="24"
                  unit=""
                  decimal
                />
              )}
            </View>
            <View style={styles.grow}>
              <PctInput
                value={rate}
                onChange={(typed) => change(id, { rate: typed })}
                label={t('tools.loan.colRate')}
                placeholder="0"
              />
            </View>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={t('tools.loan.phaseRemove')}
              disabled={single}
              onPress={() => onChange(rows.filter((row) => row.id !== id))}
              style={({ pressed }) => [styles.remove, pressed && styles.pressed]}
            >
              <Icon name="Trash" size={20} color={single ? colors.grey400 : colors.slate} />
            </Pressable>
          </View>
          {place === swallowing && <Text style={styles.warning}>{t('tools.loan.phaseEmptyWarn')}</Text>}
          {lacksRate(rate, place) && <Text style={styles.warning}>{t('tools.loan.phaseRateWarn')}</Text>}
        </View>
      ))}
      <Pressable
        accessibilityRole="button"
        hitSlop={4}
        onPress={() => onChange(withRate(rows))}
        style={({ pressed }) => [styles.add, pressed && styles.pressed]}
      >
        <Icon name="Plus" size={16} color={colors.forest} />
        <Text style={styles.addLabel}>{t('tools.loan.phaseAdd')}</Text>
      </Pressable>
    </>
  );
}

/**
 * Shared by the remove button and the empty cell at the end of the heading line, which keeps the
 * headings above their fields.
 */
const REMOVE = 40;

/**
 * `minWidth: 0` lets both columns shrink below the width of their content, so that they stay
 * equally wide on a narrow screen.
 */
const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  block: { gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1, minWidth: 0 },
  rest: {
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderColor: colors.border,
    backgroundColor: colors.neutral,
  },
  restText: { fontSize: font.body, fontFamily: fontFamily.regular, color: colors.slate },
  remove: { width: REMOVE, height: 48, alignItems: 'center', justifyContent: 'center' },
  besides: { width: REMOVE },
  warning: { fontSize: font.tiny, lineHeight: 17, fontFamily: fontFamily.regular, color: colors.danger },
  add: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 36 },
  addLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
});
