import { type ComponentRef, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useSpanFormat } from '@/core/date-pattern';
import { defaultFirst } from '@/core/sorting';
import { today } from '@/core/today';
import { useText } from '@/i18n/text';
import {
  customRange,
  type PeriodRange,
  RANGE_PRESETS,
  rangeForPreset,
  type RangePreset,
} from '@/spending/periods';
import { Chip } from '@/ui/badge';
import { type DatePair, DateRangeSheet } from '@/ui/date-range-sheet';
import { spacing } from '@/ui/theme';

type PeriodFilterProps = {
  value: PeriodRange;
  onChange: (range: PeriodRange) => void;
  payday: number;
  /** What the screen opens with; it stands first. */
  defaultPreset: RangePreset;
};

/** The row of periods on top of the spending screens. */
export function PeriodFilter({ value, onChange, payday, defaultPreset }: PeriodFilterProps) {
  const t = useText();
  const formatSpan = useSpanFormat();
  const [draft, setDraft] = useState<DatePair | null>(null);
  const row = useRef<ComponentRef<typeof ScrollView>>(null);
  /** Of each chip. Browsers tell when a chip's size has changed, not when its place has. */
  const widths = useRef(new Map<string, number>());
  const presets = defaultFirst(RANGE_PRESETS, defaultPreset);

  /** Brings the chosen chip to where the row begins. */
  function reveal() {
    let x = 0;
    for (const chip of ['custom', ...presets]) {
      const width = widths.current.get(chip);
      if (width === undefined) return;
      if (chip === value.preset) break;
      x += width + spacing.sm;
    }
    row.current?.scrollTo({ x, animated: true });
  }

  function measured(chip: string, width: number) {
    if (widths.current.get(chip) === width) return;
    widths.current.set(chip, width);
    reveal();
  }

  const revealChosen = useEffectEvent(reveal);
  useEffect(() => revealChosen(), [value.preset]);

  const dates = formatSpan(value);
  const custom = value.preset === 'custom';

  return (
    <>
      <ScrollView
        ref={row}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.bleed}
        contentContainerStyle={styles.row}
      >
        <View onLayout={({ nativeEvent }) => measured('custom', nativeEvent.layout.width)}>
          <Chip
            icon="CalendarBlank"
            label={custom ? dates : t('flow.period.custom')}
            active={custom}
            onPress={() => setDraft({ from: value.start, to: value.end })}
          />
        </View>
        {presets.map((preset) => (
          <View key={preset} onLayout={({ nativeEvent }) => measured(preset, nativeEvent.layout.width)}>
            <Chip
              label={t(`flow.period.${preset}`)}
              active={value.preset === preset}
              onPress={() => onChange(rangeForPreset(preset, today(), payday))}
            />
          </View>
        ))}
      </ScrollView>
      <DateRangeSheet
        start={draft}
        onClose={() => setDraft(null)}
        onApply={({ from, to }) => {
          onChange(customRange(from, to));
          setDraft(null);
        }}
        title={t('flow.period.sheetTitle')}
        fromLabel={t('flow.period.from')}
        toLabel={t('flow.period.to')}
        required
      />
    </>
  );
}

const styles = StyleSheet.create({
  // The row scrolls through the page's spacing at both sides.
  bleed: { flexGrow: 0, marginHorizontal: -spacing.md },
  // The chips' touch areas reach beyond them.
  row: { gap: spacing.sm, paddingVertical: 4, paddingHorizontal: spacing.md },
});
