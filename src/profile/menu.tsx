import { type ComponentProps, createContext, type ReactNode, useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Section } from '@/ui/section';
import { SettingsRow } from '@/ui/settings';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

/** The menus inside are larger and without lines between the rows; a page tells all of them at once. */
export const WideMenusContext = createContext(false);

/** Rows on a white card without a border, for pages with a grey ground. */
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
      <View style={styles.card}>
        <View style={styles.rows}>{children}</View>
      </View>
    </View>
  );
}

type MenuRowProps = { icon: ReactNode } & Pick<
  ComponentProps<typeof SettingsRow>,
  'title' | 'sub' | 'flag' | 'right' | 'checked' | 'onPress'
>;

export function MenuRow({ icon, ...row }: MenuRowProps) {
  const wide = useContext(WideMenusContext);
  return (
    <SettingsRow
      {...row}
      left={<View style={wide ? styles.tile : styles.icon}>{icon}</View>}
      ruled={!wide}
      style={wide ? styles.wideRow : styles.row}
    />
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
  // The card cuts off the line below its last row, whichever that is.
  rows: { marginBottom: -StyleSheet.hairlineWidth },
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
