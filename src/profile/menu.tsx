/*
 * Provides the section and row from which pages build their menus, in a compact look and a wide
 * one. Both components read the same context, so a page chooses the look once by wrapping its
 * menus in the provider, and sections and rows can't drift apart. Without a provider the default
 * false gives the compact look.
 */
import { type ComponentProps, createContext, type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';

import { Section } from '@/ui/section';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { colors, radius, spacing } from '@/ui/theme';

/** The menus inside are larger and without lines between the rows; a page tells all of them at once. */
export const WideMenusContext = createContext(false);

/** Rows on a white card without a border, for pages with a grey ground. */
export function MenuSection({ title, children }: { title?: string; children: ReactNode }) {
  const wide = useContext(WideMenusContext);
  // The two looks use different containers: the wide one leaves the frame to Section, while the
  // compact one restyles SettingsSection as a borderless white card.
  if (wide)
    return (
      <Section title={title}>
        <View>{children}</View>
      </Section>
    );
  return (
    <SettingsSection title={title} style={styles.card}>
      {children}
    </SettingsSection>
  );
}

/**
 * Picking the props from SettingsRow keeps their types in step with it. left, ruled and style are
 * left out on purpose of the type, since MenuRow sets them itself from the chosen look.
 */
type MenuRowProps = { icon: ReactNode } & Pick<
  ComponentProps<typeof SettingsRow>,
  'title' | 'sub' | 'flag' | 'right' | 'checked' | 'onPress'
>;

export function MenuRow({ icon, ...row }: MenuRowProps) {
  const wide = useContext(WideMenusContext);
  // The caller's props are spread first, so the values set after them win even if an untyped
  // object brings its own left, ruled or style.
  return (
    <SettingsRow
      {...row}
      left={<View style={wide ? styles.tile : styles.icon}>{icon}</View>}
      ruled={!wide}
      style={wide ? styles.wideRow : styles.row}
    />
  );
}

/**
 * In wideRow the negative side margin and the equal padding cancel out: the row's box reaches
 * spacing.sm further on each side, while its content keeps its position. The fixed icon width of
 * 28 lets titles line up whatever the icon's own width, and a tile of 48 by 48 with radius 24,
 * half its side, is a circle.
 */
const styles = StyleSheet.create({
  card: { borderWidth: 0, backgroundColor: colors.white },
  row: { gap: 12, paddingVertical: 12 },
  wideRow: {
    paddingVertical: 12,
    marginHorizontal: -spacing.sm,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
  },
  icon: { width: 28, alignItems: 'center' },
  tile: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors.neutral,
  },
});
