/*
 * Draws the monthly cost of subscriptions as a ring with a legend below, and lets one slice be
 * chosen from either. Both call the same `toggle`, and the chosen id decides what is faded, which
 * segment gets its chosen shape and what stands in the middle. Without a choice the middle shows a
 * hint. The ring is hidden from screen readers, so the legend's labels have to carry the full
 * figures.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import type { SubscriptionSlice } from '@/spending/subscription-costs';
import { FitText } from '@/ui/fit-text';
import { useFontScale } from '@/ui/large-text';
import { useChartWidth } from '@/ui/responsive';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import { DONUT_SIZE, segmentPath, segmentsOf } from './donut-ring';
import { legendRows } from './month-grid';

/**
 * The caller adds name and colour to the bare cost slice, so ring and legend take both from the
 * same object.
 */
export type DonutSlice = SubscriptionSlice & { name: string; color: string };

/**
 * An upper limit; a narrow screen or large text leads to fewer.
 */
const PER_ROW = 3;
/** Of a name with its share, at the usual font size. */
const LEGEND_WIDTH = 100;
/** The ring does not grow with the system's font size. */
const LARGEST_INSIDE = 1.1;

/** What each subscription takes of a month's cost. A tap on a slice, or on its name below, tells its figures. */
export function SubscriptionDonut({ slices }: { slices: readonly DonutSlice[] }) {
  const t = useText();
  const { money } = useApp();
  const { pct } = useNumberFormat();
  // The id is held and not the slice, so the middle shows current figures when `slices` changes.
  // An id that is no longer among them finds nothing, and the ring returns to its unchosen state.
  const [chosenId, setChosenId] = useState<string | null>(null);
  const chosen = slices.find(({ id }) => id === chosenId);
  // An available width of 320 gives 3.2 at font scale 1, which is capped at 3. At scale 2 it gives
  // 1.6, and this fraction goes to `legendRows` as it is.
  const perRow = Math.min(PER_ROW, useChartWidth(4 * spacing.md + 2) / (LEGEND_WIDTH * useFontScale()));
  // Matched to the slices by position, so both lists must keep the same order.
  const segments = segmentsOf(slices.map(({ monthly }) => monthly));
  // Choosing the held slice again clears the choice; another one replaces it directly. The updater
  // form compares with the latest state, even if two taps come in quick succession.
  const toggle = (id: string) => setChosenId((held) => (held === id ? null : id));
  return (
    <View style={styles.donut}>
      <View style={styles.ring}>
        {/* Readers have the names below. */}
        <View aria-hidden>
          <Svg width={DONUT_SIZE} height={DONUT_SIZE}>
            {slices.map(({ id, color }, place) => {
              // There may be no segment at this place. Then no path is drawn, but the slice keeps
              // its entry in the legend.
              const segment = segments[place];
              return (
                segment && (
                  <Path
                    key={id}
                    d={segmentPath(segment, id === chosen?.id)}
                    fill={color}
                    stroke={colors.white}
                    strokeWidth={2}
                    opacity={chosen && id !== chosen.id ? 0.3 : 1}
                    onPress={() => toggle(id)}
                  />
                )
              );
            })}
          </Svg>
        </View>
        <View style={styles.middle}>
          {chosen ? (
            <>
              <Text numberOfLines={2} maxFontSizeMultiplier={LARGEST_INSIDE} style={styles.chosenName}>
                {chosen.name}
              </Text>
              <FitText style={styles.chosenAmount}>{money(chosen.monthly)}</FitText>
              <Text style={text.fine}>{pct(chosen.pct, 1)}</Text>
            </>
          ) : (
            <Text maxFontSizeMultiplier={LARGEST_INSIDE} style={[text.fine, styles.hint]}>
              {t('flow.subs.donutHint')}
            </Text>
          )}
        </View>
      </View>
      <View style={styles.legend}>
        {legendRows(slices, perRow).map((row, index) => (
          <View key={index} style={styles.legendRow}>
            {row.map((slice, place) =>
              slice ? (
                <Pressable
                  key={slice.id}
                  {...toggled(slice.id === chosen?.id)}
                  accessibilityLabel={[slice.name, money(slice.monthly), pct(slice.pct, 1)].join(', ')}
                  onPress={() => toggle(slice.id)}
                  style={[styles.legendItem, chosen && slice.id !== chosen.id && styles.faded]}
                >
                  <View style={[styles.dot, { backgroundColor: slice.color }]} />
                  <View style={styles.legendTexts}>
                    <Text numberOfLines={2} style={text.fine}>
                      {slice.name}
                    </Text>
                    <Text style={styles.legendShare}>{pct(slice.wholePct, 0)}</Text>
                  </View>
                </Pressable>
              ) : (
                <View key={place} style={styles.legendItem} />
              ),
            )}
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * `middle` lies over the ring, and `pointerEvents: 'none'` lets touches pass through it to the
 * slices. Empty places in the legend use `legendItem` as well, so a last row with one name keeps
 * the column width of the rows above. The ring has a fixed size and so does the box for its
 * middle, which is why the name there is held to two lines and to limited font growth.
 */
const styles = StyleSheet.create({
  donut: { alignItems: 'center', gap: spacing.sm },
  ring: { width: DONUT_SIZE, height: DONUT_SIZE, alignItems: 'center', justifyContent: 'center' },
  middle: { position: 'absolute', width: 104, alignItems: 'center', gap: 2, pointerEvents: 'none' },
  hint: { textAlign: 'center' },
  chosenName: {
    fontSize: font.tiny,
    lineHeight: 17,
    fontFamily: fontFamily.medium,
    color: colors.ink,
    textAlign: 'center',
  },
  chosenAmount: {
    fontSize: font.h4,
    fontFamily: fontFamily.extrabold,
    color: colors.ink,
    textAlign: 'center',
  },
  legend: { alignSelf: 'stretch' },
  legendRow: { flexDirection: 'row', gap: spacing.sm },
  legendItem: {
    flex: 1,
    minWidth: 0,
    paddingVertical: spacing.xs,
    flexDirection: 'row',
    gap: 6,
  },
  faded: { opacity: 0.4 },
  // Beside the name's first line.
  dot: { width: 8, height: 8, marginTop: 5, borderRadius: 4 },
  legendTexts: { flex: 1, minWidth: 0 },
  legendShare: { ...text.fine, ...text.num, fontFamily: fontFamily.semibold, color: colors.ink },
});
