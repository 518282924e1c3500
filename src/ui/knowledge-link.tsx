import { useRouter, type Href } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText, type TextKey } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { useLargeText } from '@/ui/large-text';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

type KnowledgeLinkProps = { icon?: IconName; title: string; sub: string; href: Href };

/** So that a small phone has room for the longest words. */
const TITLE_MAX_SCALE = 1.8;

/** The card that leads from a figure to the page explaining it. */
export function KnowledgeLink({ icon = 'BookOpen', title, sub, href }: KnowledgeLinkProps) {
  const router = useRouter();
  const large = useLargeText(); // The words need the room.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${title}. ${sub}`}
      onPress={() => router.push(href)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      {!large && (
        <View style={styles.tile}>
          <Icon name={icon} size={22} color={colors.forest} />
        </View>
      )}
      <View style={styles.texts}>
        <Text maxFontSizeMultiplier={TITLE_MAX_SCALE} style={styles.title}>
          {title}
        </Text>
        <Text style={styles.sub}>{sub}</Text>
      </View>
      <Icon name="CaretRight" size={18} color={colors.forest} />
    </Pressable>
  );
}

export type FlowGuideTopic = 'invest' | 'debt' | 'recurring' | 'budget' | 'subs';

const titles: Record<FlowGuideTopic, TextKey> = {
  invest: 'flow.guide.link.invest',
  debt: 'flow.guide.link.debt',
  recurring: 'flow.guide.link.recurring',
  budget: 'flow.guide.link.budget',
  subs: 'flow.guide.link.subs',
};

/** Opens the spending guide with the topic's section first. */
export function FlowGuideLink({ topic }: { topic: FlowGuideTopic }) {
  const t = useText();
  return (
    <KnowledgeLink
      title={t(titles[topic])}
      sub={t('flow.guide.linkSub')}
      href={{ pathname: '/flow/guide', params: { topic } }}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.neutral,
  },
  pressed: { backgroundColor: colors.grey200 },
  tile: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  texts: { flex: 1 },
  title: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
  sub: { fontSize: font.tiny, lineHeight: 17, fontFamily: fontFamily.regular, color: colors.slate },
});
