/*
 * Draws a foldable box of explanations from a list that callers build with conditions. Entries
 * that came out as `false` are dropped first, and the number left feeds the badge, the
 * accessibility label and the choice to draw nothing. Whether the box is open is local state that
 * starts closed, and pressing the head flips it.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

/**
 * Items name a key of this map instead of an icon of the library. `satisfies` checks the values
 * against IconName, while `as const` keeps them literal.
 */
const icons = {
  rate: 'ChartLineUp',
  none: 'PiggyBank',
  warn: 'Warning',
  link: 'LinkBreak',
  repaid: 'HandCoins',
  lent: 'Handshake',
  repeat: 'Repeat',
  soon: 'CalendarCheck',
  priceUp: 'TrendUp',
  ok: 'CheckCircle',
  pace: 'Lightning',
  near: 'Gauge',
} as const satisfies Record<string, IconName>;

/**
 * `key` becomes the React key of the row, so it must differ among the items shown together.
 */
export type InsightItem = { key: string; icon: keyof typeof icons; title: string; body: string };

/** What the figures of a screen mean, folded away until somebody asks; `false` stands for what does not hold. */
export function Insights({ items: said }: { items: readonly (InsightItem | false)[] }) {
  const t = useText();
  const [open, setOpen] = useState(false);
  // Callers can write `sum > 0 && {…}`, which leaves `false` where the condition fails. Filtering
  // comes before the indexes are used: of [false, item] the item gets index 0, and so no dividing
  // line above it.
  const items = said.filter((item) => item !== false);
  // This return has to stay below the hooks, because React needs the same hooks on every render.
  // The items may vanish and come back while the component stays mounted, and `open` keeps its
  // value meanwhile.
  if (items.length === 0) return null;
  return (
    <View style={styles.box}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('flow.insights.a11y', { count: items.length })}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <Icon name="Lightbulb" size={22} color={colors.forest} />
        <Text style={styles.heading}>{t('flow.insights.title')}</Text>
        <View style={styles.badge}>
          <Text style={styles.count}>{items.length}</Text>
        </View>
        <View style={styles.caret}>
          <Icon name={open ? 'CaretUp' : 'CaretDown'} size={18} color={colors.forest} />
        </View>
      </Pressable>
      {open &&
        items.map(({ key, icon, title, body }, index) => (
          <View key={key} style={[styles.item, index > 0 && styles.divided]}>
            <View style={styles.circle}>
              <Icon name={icons[icon]} size={20} color={colors.forest} />
            </View>
            <View style={styles.texts}>
              <Text style={styles.title}>{title}</Text>
              <Text style={text.paragraph}>{body}</Text>
            </View>
          </View>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: radius.lg, backgroundColor: colors.mint },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    // As the box, whose head a mouse shades.
    borderRadius: radius.lg,
  },
  pressed: { opacity: 0.6 },
  heading: { flexShrink: 1, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
  badge: {
    minWidth: 22,
    alignItems: 'center',
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: radius.pill,
    backgroundColor: colors.forest,
  },
  count: { fontSize: font.tiny, fontFamily: fontFamily.bold, color: colors.brightGreen },
  caret: { marginLeft: 'auto' },
  item: { flexDirection: 'row', gap: spacing.md, marginHorizontal: spacing.md, paddingVertical: spacing.md },
  divided: { borderTopWidth: 1, borderColor: 'rgba(22,51,0,0.12)' },
  circle: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
});
