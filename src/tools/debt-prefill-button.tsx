/*
 * Offers the household's open debts in a sheet and hands the chosen one, converted to loan
 * figures, to the calculator around it. The choice is also kept here, so that notes under the
 * button can tell what was filled in and what the debt did not say. The list comes from a hook,
 * and the button renders nothing while it is empty.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import type { Liability } from '@/core/records';
import { type LoanPrefill, loanPrefillFrom } from '@/debts/loan-prefill';
import { useText } from '@/i18n/text';
import { LiabIcon } from '@/ui/category-icons';
import { Icon } from '@/ui/icon';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { useOpenDebts } from './open-debts';

/** Fills a loan calculator from a debt of the household; it is not there when nothing is owed. */
export function DebtPrefillButton({ onPick }: { onPick: (debt: LoanPrefill) => void }) {
  const t = useText();
  const debts = useOpenDebts();
  const [open, setOpen] = useState(false);
  // A copy of the name and the figures as they were picked, not a link to the record: the notes
  // keep describing what the calculator received.
  const [picked, setPicked] = useState<{ name: string; debt: LoanPrefill } | null>(null);
  // This return must stay below the hooks, since React needs the same hooks in the same order at
  // each render, whether there are debts or not.
  if (debts.length === 0) return null;

  // The debt is converted once, and the same object goes to the notes and to the calculator, so
  // the two can't disagree. Picking again replaces the earlier choice.
  function pick(liability: Liability) {
    const debt = loanPrefillFrom(liability);
    setPicked({ name: liability.name, debt });
    onPick(debt);
    setOpen(false);
  }

  // The pill is at least 40 high, and the hit slop of 4 on either side makes 48 to touch. The
  // notes stay visible after the sheet closes, because they depend on the pick and not on the
  // sheet.
  return (
    <View style={styles.area}>
      <Pressable
        accessibilityRole="button"
        hitSlop={4}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.pill, pressed && styles.pressed]}
      >
        <Icon name="DownloadSimple" size={16} color={colors.forest} />
        <Text style={styles.pillLabel}>{t('tools.fromDebt.btn')}</Text>
      </Pressable>
      {picked && <PickedNotes {...picked} />}
      <Sheet visible={open} onClose={() => setOpen(false)} title={t('tools.fromDebt.sheetTitle')}>
        <View>
          {debts.map((debt, place) => (
            <DebtRow key={debt.id} debt={debt} ruled={place > 0} onPress={() => pick(debt)} />
          ))}
        </View>
      </Sheet>
    </View>
  );
}

function PickedNotes({ name, debt }: { name: string; debt: LoanPrefill }) {
  const t = useText();
  const { pctUpTo } = useNumberFormat();
  // A rate of 0 is known and brings no note about a missing rate; only null does. The flat note
  // compares two rates, so it needs both, and a quoted one above 0.
  const { flat, quotedRate, annualRate, remainingMonths } = debt;
  return (
    <View>
      <Text style={text.fine}>{t('tools.fromDebt.filled', { name })}</Text>
      {flat && quotedRate !== null && quotedRate > 0 && annualRate !== null && (
        <Text style={text.fine}>
          {t('tools.fromDebt.flatNote', { flat: pctUpTo(quotedRate), real: pctUpTo(annualRate) })}
        </Text>
      )}
      {remainingMonths === null && <Text style={text.fine}>{t('tools.fromDebt.noTerm')}</Text>}
      {annualRate === null && <Text style={text.fine}>{t('tools.fromDebt.noRate')}</Text>}
    </View>
  );
}

/**
 * The list sets `ruled` from the second row on, so that lines appear between rows but not above
 * the first.
 */
function DebtRow({ debt, ruled, onPress }: { debt: Liability; ruled: boolean; onPress: () => void }) {
  const t = useText();
  const { money } = useApp();
  const { pctUpTo } = useNumberFormat();
  // A debt without a recorded rate shows a dash, while 0 is written out as a percentage.
  const { name, category, current_balance, interest_rate } = debt;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, ruled && styles.ruled, pressed && styles.pressed]}
    >
      <LiabIcon category={category} size={22} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={text.title}>
          {name}
        </Text>
        <Text style={text.fine}>
          {t('tools.fromDebt.rowMeta', {
            amount: money(current_balance),
            rate: interest_rate === null ? '—' : pctUpTo(interest_rate),
          })}
        </Text>
      </View>
      <Icon name="CaretRight" size={16} color={colors.slate} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  area: { gap: spacing.sm },
  pressed: { opacity: 0.6 },
  pill: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    backgroundColor: colors.mint,
  },
  pillLabel: {
    flexShrink: 1,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.forest,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: 12 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  texts: { flex: 1, gap: 2 },
});
