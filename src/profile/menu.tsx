import { createContext, type ReactNode, useContext, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Flag } from '@/ui/flag';
import { Icon } from '@/ui/icon';
import { Section } from '@/ui/section';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

/** The menus inside are larger and without lines between the rows; a page tells all of them at once. */
export const WideMenusContext = createContext(false);

export function MenuSection({ title, children }: { title?: string; children: ReactNode }) {
  const wide = useContext(WideMenusContext);
  if (wide)
    return (
      <Section title={title}>
        <View>{children}</View>
      </Section>
    );
  return (
    <View style={styles.section}>
      {title ? (
        <Text role="heading" aria-level={2} style={styles.sectionTitle}>
          {title}
        </Text>
      ) : null}
      <View style={styles.card}>{children}</View>
    </View>
  );
}

type MenuRowProps = {
  icon: ReactNode;
  title: string;
  sub?: string;
  /** Before the line under the title. */
  flag?: string;
  onPress?: () => void;
  /** In place of the caret; an empty element leaves the end free. */
  right?: ReactNode;
  /** Given, the row is one choice of its section, and the chosen one has a check mark. */
  checked?: boolean;
  /** Without the line to the next row. */
  last?: boolean;
};

export function MenuRow({ icon, title, sub, flag, onPress, right, checked, last = false }: MenuRowProps) {
  const wide = useContext(WideMenusContext);
  const [hovered, setHovered] = useState(false);
  const look = [styles.row, wide ? styles.wideRow : !last && styles.ruled];
  const content = (
    <>
      <View style={wide ? styles.tile : styles.icon}>{icon}</View>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {sub ? (
          <View style={styles.line}>
            {flag && <Flag flag={flag} size={16} />}
            <Text style={styles.sub}>{sub}</Text>
          </View>
        ) : null}
      </View>
      {checked && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
      {checked === undefined &&
        (right ?? (onPress && <Icon name="CaretRight" size={18} color={colors.slate} />))}
    </>
  );
  if (!onPress) return <View style={look}>{content}</View>;
  return (
    <Pressable
      role={checked === undefined ? 'button' : 'radio'}
      aria-checked={checked}
      onPress={onPress}
      onHoverIn={() => setHovered(true)}
      onHoverOut={() => setHovered(false)}
      style={({ pressed }) => [
        look,
        wide ? (pressed || hovered) && styles.highlighted : pressed && styles.pressed,
      ]}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  sectionTitle: {
    marginLeft: 4,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.slate,
  },
  card: {
    paddingHorizontal: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingVertical: 12,
    outlineOffset: -2, // The card cuts off what stands out of it.
  },
  ruled: { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  pressed: { opacity: 0.6 },
  wideRow: {
    gap: spacing.md,
    marginHorizontal: -spacing.sm,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
  },
  highlighted: { backgroundColor: colors.cloud },
  icon: { width: 28, alignItems: 'center' },
  tile: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors.neutral,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  sub: {
    flexShrink: 1,
    fontSize: font.small,
    lineHeight: 19,
    fontFamily: fontFamily.regular,
    color: colors.slate,
  },
});
