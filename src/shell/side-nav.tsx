import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useText } from '@/i18n/text';
import { LogoHalcyra } from '@/ui/brand';
import { FitText } from '@/ui/fit-text';
import { SIDE_NAV_WIDTH, useResponsive } from '@/ui/responsive';
import { TabIcon } from '@/ui/tab-icon';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';
import { useTopInset } from '@/ui/top-inset';

import { Glass } from './glass';
import type { TabItem } from './glass-tab-bar';
import { tabRoles } from './tab-roles';

/** A lower window, as of a tablet that two apps share, would hide tabs behind the logo. */
const LOGO_MIN_HEIGHT = 480;
/** The rail keeps its width whatever the system's font size. */
const MAX_SCALE = 1.2;

type SideNavProps<Name extends string> = {
  items: readonly TabItem<Name>[];
  activeName: Name | undefined;
  onSelect: (name: Name) => void;
  /** Without it there is no add button. */
  onAdd?: () => void;
};

/** The tabs of a space beside its screens, on wide windows. */
export function SideNav<Name extends string>({ items, activeName, onSelect, onAdd }: SideNavProps<Name>) {
  const t = useText();
  const top = useTopInset();
  const { bottom, left } = useSafeAreaInsets();
  const low = useResponsive().height < LOGO_MIN_HEIGHT;
  return (
    <View
      role="navigation"
      style={[styles.rail, { paddingTop: top + 12, paddingBottom: bottom + 12, marginLeft: left }]}
    >
      <View style={styles.frame}>
        <Glass sheen="diagonal" style={[styles.glass, low && styles.low]}>
          {!low && <LogoHalcyra height={18} />}
          <ScrollView
            {...tabRoles.row}
            showsVerticalScrollIndicator={false}
            style={[styles.items, !low && styles.belowLogo]}
            contentContainerStyle={styles.column}
          >
            {items.map(({ name, label, icon }) => {
              const active = name === activeName;
              return (
                <Pressable
                  key={name}
                  {...tabRoles.tab}
                  accessibilityLabel={label}
                  aria-selected={active}
                  onPress={() => onSelect(name)}
                  style={({ pressed }) => [styles.item, active && styles.active, pressed && styles.pressed]}
                >
                  <TabIcon
                    name={icon}
                    size={22}
                    color={active ? colors.forest : colors.ink}
                    filled={active}
                  />
                  <FitText
                    maxFontSizeMultiplier={MAX_SCALE}
                    style={[styles.label, active && styles.activeLabel]}
                  >
                    {label}
                  </FitText>
                </Pressable>
              );
            })}
          </ScrollView>
          {onAdd && (
            <Pressable
              accessibilityRole="button"
              onPress={onAdd}
              style={({ pressed }) => [styles.add, pressed && styles.pressed]}
            >
              <FitText maxFontSizeMultiplier={MAX_SCALE} style={styles.addLabel}>
                {t('tabs.addTransaction')}
              </FitText>
            </Pressable>
          )}
        </Glass>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  rail: { zIndex: 1, width: SIDE_NAV_WIDTH, paddingHorizontal: 12, backgroundColor: colors.white },
  frame: { flex: 1, borderRadius: radius.lg, boxShadow: '0px 4px 20px rgba(22,51,0,0.08)' },
  glass: {
    flex: 1,
    paddingHorizontal: 12,
    paddingVertical: spacing.lg,
    borderRadius: radius.lg,
    outlineWidth: StyleSheet.hairlineWidth,
    outlineStyle: 'solid',
    outlineColor: colors.border,
  },
  low: { paddingVertical: spacing.sm },
  items: { flex: 1, marginHorizontal: -4 },
  belowLogo: { marginTop: spacing.xl - 4 },
  column: { gap: 4, padding: 4 }, // Room for the ring around what the keyboard is on.
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
  },
  active: { backgroundColor: colors.mint },
  pressed: { opacity: 0.7 },
  label: { flexShrink: 1, fontSize: 15, fontFamily: fontFamily.medium, color: colors.ink },
  activeLabel: { fontFamily: fontFamily.bold, color: colors.forest },
  add: {
    minHeight: 56,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderColor: 'transparent', // High contrast draws it.
    borderRadius: radius.pill,
    backgroundColor: colors.forest,
  },
  addLabel: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.white },
});
