import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { useDateFormat, useShortDate } from '@/core/date-pattern';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { type DatePair, DateRangeSheet } from '@/ui/date-range-sheet';
import { spacing } from '@/ui/theme';

import {
  type DateRange,
  defaultRange,
  presetOf,
  presetOrder,
  rangeMonthsAgo,
  type RangePresetKey,
} from './date-range';

type DateRangeFieldProps = {
  value: DateRange;
  onChange: (range: DateRange) => void;
  /** What the screen opens with; it stands first. */
  defaultPreset: RangePresetKey;
  /** The presets hold what is still to come, too. */
  openEnd?: boolean;
  onDark?: boolean;
  /** The page's spacing at both sides, which the row scrolls through. */
  bleed?: number;
};

/** The row of periods over the wealth screens. */
export function DateRangeField({
  value,
  onChange,
  defaultPreset,
  openEnd = false,
  onDark = false,
  bleed = 0,
}: DateRangeFieldProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const shortDate = useShortDate();
  const [draft, setDraft] = useState<DatePair | null>(null);
  const day = useToday();
  const chosen = presetOf(value, day);
  const own = chosen === null && (value.from || value.to);
  const ends = [value.from, value.to];
  // In this year it goes without saying.
  const years = new Set([day, ...ends].flatMap((date) => date?.slice(0, 4) ?? []));
  const textOf = years.size > 1 ? formatDate : shortDate;
  const [from = '…', to = '…'] = ends.map((date) => (date ? textOf(date) : undefined));

  function edit() {
    const usual = defaultRange(openEnd);
    setDraft({ from: value.from ?? usual.from ?? '', to: value.to ?? usual.to ?? '' });
  }

  return (
    <>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={{ flexGrow: 0, marginHorizontal: -bleed }}
        contentContainerStyle={[styles.row, onDark && styles.centred, { paddingHorizontal: bleed }]}
      >
        <Chip
          icon="CalendarBlank"
          label={own ? t('common.dateSpan', { from, to }) : t('dateRange.custom')}
          active={chosen === null}
          onPress={edit}
          onDark={onDark}
        />
        {presetOrder(defaultPreset).map(({ key, months, label }) => (
          <Chip
            key={key}
            label={t(label)}
            active={key === chosen}
            onPress={() => onChange(rangeMonthsAgo(months, openEnd))}
            onDark={onDark}
          />
        ))}
      </ScrollView>
      <DateRangeSheet
        start={draft}
        onClose={() => setDraft(null)}
        onApply={({ from, to }) => {
          onChange({ from: from || null, to: to || null });
          setDraft(null);
        }}
        title={t('dateRange.sheetTitle')}
        fromLabel={t('dateRange.from')}
        toLabel={t('dateRange.to')}
      />
    </>
  );
}

const styles = StyleSheet.create({
  // The chips' touch areas reach beyond them.
  row: { gap: spacing.sm, paddingVertical: 4 },
  centred: { flexGrow: 1, justifyContent: 'center', gap: 6 },
});
