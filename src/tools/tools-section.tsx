import { useRouter } from 'expo-router';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { TOOL_IMAGES } from '@/ui/illustrations';
import { useFontScale } from '@/ui/large-text';
import { Picture } from '@/ui/picture';
import { PressScale } from '@/ui/press-scale';
import { cardFrame, colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { type ToolEntry, TOOLS } from './registry';

const CARD_WIDTH = 160;
/** How far a card in the row that scrolls grows with its texts: a long word then stays whole. */
const MAX_SCALE = 1.5;
const GAP = spacing.md;

export function toolCardWidth(gridWidth: number): number {
  const columns = Math.max(2, Math.floor((gridWidth + GAP) / (CARD_WIDTH + GAP)));
  return Math.floor((gridWidth - GAP * (columns - 1)) / columns);
}

/** The calculators: a grid in a column of the given width, or else a row that scrolls to the edges of the screen. */
export function ToolsSection({ gridWidth = 0 }: { gridWidth?: number }) {
  const t = useText();
  const rowCardWidth = CARD_WIDTH * useFontScale(MAX_SCALE);
  const width = gridWidth > 0 ? toolCardWidth(gridWidth) : rowCardWidth;
  const cards = TOOLS.map((tool) => <ToolCard key={tool.id} tool={tool} width={width} />);
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} style={styles.heading}>
        {t('tools.title')}
      </Text>
      {gridWidth > 0 ? (
        <View style={styles.grid}>{cards}</View>
      ) : (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.bleed}
          contentContainerStyle={styles.row}
        >
          {cards}
        </ScrollView>
      )}
    </View>
  );
}

function ToolCard({ tool: { id, route }, width }: { tool: ToolEntry; width: number }) {
  const t = useText();
  const router = useRouter();
  const title = t(`tools.${id}.title`);
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={title}
      disabled={route === null}
      onPress={() => route !== null && router.push(route)}
      containerStyle={{ width }}
      style={[styles.card, route !== null && styles.ready]}
    >
      <Picture source={TOOL_IMAGES[id]} style={[styles.picture, route === null && styles.dimmed]} />
      <Text style={[styles.title, route === null && styles.soonTitle]}>{title}</Text>
      <Text style={styles.sub}>{t(`tools.${id}.desc`)}</Text>
      <View style={styles.end}>
        {route === null ? (
          <Text style={styles.soon}>{t('tools.soon')}</Text>
        ) : (
          <View style={styles.arrow}>
            <Icon name="ArrowRight" weight="bold" size={16} color={colors.forest} />
          </View>
        )}
      </View>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  heading: { marginLeft: 4, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.slate },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  bleed: { marginHorizontal: -spacing.md },
  row: { gap: GAP, paddingHorizontal: spacing.md },
  card: {
    flexGrow: 1,
    minHeight: 188,
    alignItems: 'center',
    gap: 4,
    paddingVertical: 12,
    paddingHorizontal: spacing.sm,
    ...cardFrame,
  },
  ready: { borderColor: colors.green600 },
  picture: { width: 60, height: 60, marginBottom: 4 },
  dimmed: { opacity: 0.55 },
  title: { fontSize: font.small, fontFamily: fontFamily.bold, color: colors.ink, textAlign: 'center' },
  soonTitle: { color: colors.slate },
  sub: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate, textAlign: 'center' },
  end: { flexGrow: 1, justifyContent: 'flex-end', paddingTop: 4 },
  arrow: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: colors.brightGreen,
  },
  soon: {
    paddingVertical: 4,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
    fontSize: font.tiny,
    fontFamily: fontFamily.medium,
    color: colors.slate,
    backgroundColor: colors.neutral,
  },
});
