/*
 * Lets the user pick a period, either by a preset chip that reports at once or through a sheet
 * with two dates. The current range belongs to the parent and comes back as value; only the
 * unsaved dates of the sheet are kept here, and they reach the parent on apply.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { useText } from '@/i18n/text';
import { Button, Chip, DateField, Field } from '@/ui';
import { Sheet } from '@/ui/sheet';
import { spacing } from '@/ui/theme';

import {
  type DateRange,
  defaultRange,
  presetOf,
  presetOrder,
  rangeMonthsAgo,
  type RangePresetKey,
  shortDate,
} from './date-range';

type DateRangeFieldProps = {
  value: DateRange;
  onChange: (range: DateRange) => void;
  /** What the screen opens with; it stands first. */
  defaultPreset: RangePresetKey;
  /**
   * Passed on to the chips, and also centres the row.
   */
  onDark?: boolean;
  /** The page's spacing at both sides, which the row scrolls through. */
  bleed?: number;
};

/** The row of periods over the wealth screens. */
export function DateRangeField({
  value,
  onChange,
  defaultPreset,
  onDark = false,
  bleed = 0,
}: DateRangeFieldProps) {
  const t = useText();
  // Null means the sheet is closed, so one state holds both visibility and dates. Closing drops
  // the edits.
  const [draft, setDraft] = useState<DateRange | null>(null);
  const chosen = presetOf(value);
  const own = chosen === null && (value.from || value.to);
  // An open end shows as an ellipsis, so a range with only an end date starts with "… – ".
  const dates = [value.from, value.to].map((date) => (date ? shortDate(date) : '…')).join(' – ');

  // Open ends are filled from the default range, so both date fields start with a day.
  function edit() {
    const { from, to } = defaultRange();
    setDraft({ from: value.from ?? from, to: value.to ?? to });
  }

  return (
    <>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={{ flexGrow: 0, marginHorizontal: -bleed }}
        contentContainerStyle={[styles.row, onDark && styles.centred, { paddingHorizontal: bleed }]}
      >
        <Chip
          icon="CalendarBlank"
          label={own ? dates : t('dateRange.custom')}
          active={chosen === null}
          onPress={edit}
          onDark={onDark}
        />
        {presetOrder(defaultPreset).map(({ key, months, label }) => (
          <Chip
            key={key}
            label={t(label)}
            active={key === chosen}
            onPress={() => onChange(rangeMonthsAgo(months))}
            onDark={onDark}
          />
        ))}
      </ScrollView>
      <Sheet visible={draft !== null} onClose={() => setDraft(null)} title={t('dateRange.sheetTitle')}>
        {draft && (
          <>
            <Field label={t('dateRange.from')}>
              <DateField value={draft.from} onChange={(from) => setDraft({ ...draft, from })} />
            </Field>
            <Field label={t('dateRange.to')}>
              <DateField value={draft.to} onChange={(to) => setDraft({ ...draft, to })} />
            </Field>
            <Button
              title={t('common.apply')}
              onPress={() => {
                // An emptied date goes out as null, the mark of an open end.
                onChange({ from: draft.from || null, to: draft.to || null });
                setDraft(null);
              }}
            />
          </>
        )}
      </Sheet>
    </>
  );
}

/**
 * In centred, flexGrow stretches the content to the full row, so few chips sit in the middle while
 * many still scroll.
 */
const styles = StyleSheet.create({
  // The chips' touch areas reach beyond them.
  row: { gap: spacing.sm, paddingVertical: 4 },
  centred: { flexGrow: 1, justifyContent: 'center' },
});
