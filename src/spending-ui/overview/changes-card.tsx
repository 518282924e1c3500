/*
 * Shows the few categories whose spending changed most between the two periods that the overview
 * compares, with a link to all of them. The outer component draws the frame and the link; the
 * inner one either explains why there is no comparison, says that nothing notable changed, or
 * lists the changes.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { pctChange } from '@/core/pct-change';
import { useText } from '@/i18n/text';
import { categoryChanges, tellingChanges } from '@/spending/changes';
import { FigureRow } from '@/ui/figure-row';
import { Icon } from '@/ui/icon';
import { Section } from '@/ui/section';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { useNoChangesNote } from '../began-note';
import { useCategoryView } from '../category-view';
import { SeeAll } from './overview-row';
import type { Overview } from './use-overview';

/**
 * Limits the list only: with five telling changes the heading still counts five and three are
 * drawn.
 */
const SHOWN = 3;

/** The categories whose spending moved most against the period before. */
export function ChangesCard({ overview }: { overview: Overview }) {
  const t = useText();
  const router = useRouter();
  // The link passes on the period on view, while the figures below are reckoned over
  // overview.compared.
  const { start: from, end: to, preset } = overview.range;
  return (
    <Section
      title={t('flow.overview.insights')}
      right={
        <SeeAll
          label={t('flow.overview.insMore')}
          onPress={() => router.push({ pathname: '/flow/insights', params: { from, to, preset } })}
        />
      }
    >
      <Changes overview={overview} />
    </Section>
  );
}

/**
 * Kept apart from the card so that its early returns replace only the content: title and link stay
 * in each case.
 */
function Changes({ overview: { living, inView, compared, began } }: { overview: Overview }) {
  const t = useText();
  const { signedMoney } = useApp();
  const { signedPct } = useNumberFormat();
  const categoryView = useCategoryView();
  // Has to come before any figures: if the books began within the earlier period, or one of the
  // two has no spending, each change would mislead. Its text then stands in for the list.
  const why = useNoChangesNote(living, compared, began);
  if (why) return <Text style={text.muted}>{why}</Text>;

  // The order of this list is kept as it comes, and the slice below takes its head, so the largest
  // changes must already stand first.
  const changed = tellingChanges(categoryChanges(living, inView, compared.now, compared.before));
  if (changed.length === 0) return <Text style={text.muted}>{t('flow.overview.insNone')}</Text>;
  return (
    <>
      <Text style={text.muted}>{t('flow.overview.insHead', { count: changed.length })}</Text>
      {changed.slice(0, SHOWN).map(({ categoryId, now, before, diff }) => {
        // More spending is the bad direction, hence the danger colour for a rise.
        const color = diff > 0 ? colors.danger : colors.positive;
        // Null where a percentage would tell nothing, and the signed amount takes its place: from
        // 2 to 5,000 reads +4,998, from 100 to 150 reads +50%.
        const pct = pctChange(now, before);
        return (
          <View key={categoryId} style={styles.line}>
            <FigureRow
              figure={
                <View style={styles.moved}>
                  <Icon name={diff > 0 ? 'ArrowUp' : 'ArrowDown'} size={14} weight="bold" color={color} />
                  <Text style={[styles.change, { color }]}>
                    {pct === null ? signedMoney(diff) : signedPct(pct, 0)}
                  </Text>
                </View>
              }
            >
              <Text style={text.body}>{`•  ${categoryView(categoryId).name}`}</Text>
            </FigureRow>
          </View>
        );
      })}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  moved: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  change: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold },
});
