import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { areSomeDays, WEEKDAY_PRESETS } from '@/core/calendar';
import { type TextKey, type Translate, useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { fieldStyles } from '@/ui/field';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

// Days of the week, Sunday 0 to Saturday 6, always shown from Monday on.

type Days = ReadonlySet<number>;

const MONDAY_FIRST = WEEKDAY_PRESETS.all;

const PRESETS: readonly { days: readonly number[]; label: TextKey }[] = [
  { days: WEEKDAY_PRESETS.all, label: 'flow.txn.daysAll' },
  { days: WEEKDAY_PRESETS.workdays, label: 'flow.txn.daysWork' },
  { days: WEEKDAY_PRESETS.weekend, label: 'flow.txn.daysWeekend' },
];

export const allDays = (): Days => new Set(MONDAY_FIRST);

/** The days in an address: "06" is the weekend; nothing stands for every day. */
export const daysText = (days: Days) => (areSomeDays(days) ? [...days].join('') : '');
export const daysIn = (text = ''): Days => new Set(MONDAY_FIRST.filter((day) => text.includes(String(day))));

/** "Mon · Tue" */
export function dayNames(t: Translate, days: Days): string {
  const short = t('flow.weekdaysShort').split('|');
  return MONDAY_FIRST.flatMap((day) => (days.has(day) ? short[day] : [])).join(' · ');
}

const isExactly = (days: Days, preset: readonly number[]) =>
  days.size === preset.length && preset.every((day) => days.has(day));

/** No day chosen means every day. */
export function withDayToggled(days: Days, day: number): Days {
  const next = new Set(days);
  if (!next.delete(day)) next.add(day);
  return next.size === 0 ? allDays() : next;
}

export function WeekdayPicker({ value, onChange }: { value: Days; onChange: (days: Days) => void }) {
  const t = useText();
  const names = t('flow.weekdays').split('|');
  const short = t('flow.weekdaysShort').split('|');
  return (
    <View style={styles.picker}>
      <Text style={fieldStyles.label}>{t('flow.txn.days')}</Text>
      <View style={styles.chips}>
        {PRESETS.map(({ days, label }) => (
          <Chip
            key={label}
            label={t(label)}
            active={isExactly(value, days)}
            onPress={() => onChange(new Set(days))}
          />
        ))}
      </View>
      <View style={styles.days}>
        {MONDAY_FIRST.map((day) => {
          const on = value.has(day);
          return (
            <Pressable
              key={day}
              role="checkbox"
              aria-label={names[day]}
              aria-checked={on}
              hitSlop={2}
              onPress={() => onChange(withDayToggled(value, day))}
              style={({ pressed }) => [styles.day, on && styles.on, pressed && styles.pressed]}
            >
              <Text allowFontScaling={false} style={[styles.name, on && styles.nameOn]}>
                {short[day]}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

type WeekdayFilter = { button: ReactNode; sheet: ReactNode; on: boolean; summary: string };

/** A button for the header of a list with its sheet; the days belong to the caller. */
export function useWeekdayHeaderFilter(days: Days, onChange: (days: Days) => void): WeekdayFilter {
  const t = useText();
  const [open, setOpen] = useState(false);
  const on = areSomeDays(days);
  const preset = PRESETS.find((candidate) => isExactly(days, candidate.days));
  const summary = !on ? t('flow.txn.daysAll') : preset ? t(preset.label) : dayNames(t, days);
  return {
    on,
    summary,
    button: (
      <View>
        <GlassIconButton
          onPress={() => setOpen(true)}
          accessibilityLabel={`${t('flow.txn.days')}: ${summary}`}
        >
          <Icon name="CalendarBlank" size={20} color={colors.forest} />
        </GlassIconButton>
        {on && <View pointerEvents="none" style={styles.dot} />}
      </View>
    ),
    sheet: (
      <Sheet visible={open} onClose={() => setOpen(false)} title={t('flow.txn.days')}>
        <WeekdayPicker value={days} onChange={onChange} />
        <Button title={t('flow.txn.applyFilter')} onPress={() => setOpen(false)} />
      </Sheet>
    ),
  };
}

const styles = StyleSheet.create({
  picker: { gap: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  days: { flexDirection: 'row', justifyContent: 'space-between' },
  day: {
    width: 40,
    height: 40,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: colors.border,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
  },
  on: { borderColor: colors.forest, backgroundColor: colors.forest },
  pressed: { opacity: 0.6 },
  name: { fontSize: font.tiny, fontFamily: fontFamily.semibold, color: colors.slate },
  nameOn: { color: colors.brightGreen },
  dot: {
    position: 'absolute',
    top: 2,
    right: 2,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: colors.green600,
  },
});
