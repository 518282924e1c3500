import { LinearGradient } from 'expo-linear-gradient';
import type { BottomTabBarProps } from 'expo-router/js-tabs';
import { useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useText } from '@/i18n/text';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useFontScale } from '@/ui/large-text';
import { pageColumn } from '@/ui/responsive';
import { TabIcon, type TabIconName } from '@/ui/tab-icon';
import { colors, fontFamily, radius, spacing } from '@/ui/theme';

import { Glass } from './glass';
import { tabRoles } from './tab-roles';

export type TabItem<Name extends string = string> = { name: Name; label: string; icon: TabIconName };

type GlassTabBarProps = Pick<BottomTabBarProps, 'state' | 'emitter' | 'navigateToTab'> & {
  items: readonly TabItem[];
  /** Without it there is no add button. */
  onAdd?: () => void;
};

/** In a window less wide, the labels need the room that is else left around them. */
const ROOMY = 360;
const TAB_PADDING = 1;
const LABEL_SIZE = 11;
/** As in the system's own bars: there is no room for more. */
const LABEL_MAX_SCALE = 1.2;

/** In multiples of the font size: letters are narrow, East Asian characters square. */
const widthOf = (label: string) =>
  Array.from(label).reduce((width, letter) => width + (letter < '\u2e80' ? 0.6 : 1), 0);

/** In less, as at a zoom, each word of a label has a line of its own. */
const ROOM_FOR_LABEL = 44;

/** The font size that lets the longest line fit: each shrunk by itself, they would differ in size. */
function useLabelSize(lines: readonly string[], room: number) {
  const scale = useFontScale(LABEL_MAX_SCALE);
  const widest = Math.max(...lines.map(widthOf));
  return Math.min(LABEL_SIZE, room / (widest * scale));
}

/** The tabs of a space on phones: floats over the lower end of its screens. */
export function GlassTabBar({ state, emitter, navigateToTab, items, onAdd }: GlassTabBarProps) {
  const t = useText();
  const { bottom } = useSafeAreaInsets();
  const below = Math.max(bottom - 8, 8);
  const narrow = useWindowDimensions().width < ROOMY;
  const [room, setRoom] = useState(Infinity);
  const linesOf = (label: string) => (room < ROOM_FOR_LABEL ? label.split(' ') : [label]);
  const fontSize = useLabelSize(
    items.flatMap(({ label }) => linesOf(label)),
    room,
  );

  function open(name: string) {
    const route = state.routes.find((entry) => entry.name === name);
    if (!route) return;
    const event = emitter.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
    if (!event.defaultPrevented) navigateToTab(route.key);
  }

  return (
    <View role="navigation" pointerEvents="box-none" style={styles.bar}>
      <LinearGradient
        pointerEvents="none"
        colors={['rgba(247,247,245,0)', colors.cloud]}
        style={[styles.fade, { height: below + 72 }]}
      />
      <View
        pointerEvents="box-none"
        style={[styles.row, narrow && styles.narrowRow, { marginBottom: below }]}
      >
        <View style={styles.pill}>
          <Glass sheen="down" style={styles.glass}>
            <View {...tabRoles.row} style={[styles.tabs, narrow && styles.narrowTabs]}>
              {items.map(({ name, label, icon }) => {
                const focused = state.routes[state.index]?.name === name;
                return (
                  <Pressable
                    key={name}
                    {...tabRoles.tab}
                    accessibilityLabel={label}
                    aria-selected={focused}
                    onPress={() => open(name)}
                    onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width - 2 * TAB_PADDING)}
                    style={[styles.tab, focused && styles.focused]}
                  >
                    <TabIcon
                      name={icon}
                      size={22}
                      color={focused ? colors.forest : colors.ink}
                      filled={focused}
                    />
                    <View style={styles.lines}>
                      {linesOf(label).map((line) => (
                        <FitText
                          key={line}
                          minimumFontScale={0.75}
                          maxFontSizeMultiplier={LABEL_MAX_SCALE}
                          style={[styles.label, { fontSize }, focused && styles.focusedLabel]}
                        >
                          {line}
                        </FitText>
                      ))}
                    </View>
                  </Pressable>
                );
              })}
            </View>
          </Glass>
        </View>
        {onAdd && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('tabs.addTransaction')}
            hitSlop={8}
            onPress={onAdd}
            style={({ pressed }) => [styles.add, pressed && styles.pressed]}
          >
            <Icon name="Plus" size={26} color={colors.forest} weight="bold" />
          </Pressable>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  row: {
    ...pageColumn,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
  },
  narrowRow: { gap: spacing.sm, paddingHorizontal: spacing.sm },
  // The glass clips what is outside it, so its shadow belongs to the view around it.
  pill: { flex: 1, minWidth: 0, borderRadius: radius.pill, boxShadow: '0px 4px 16px rgba(22,51,0,0.12)' },
  glass: { borderRadius: radius.pill },
  tabs: { flexDirection: 'row', gap: 4, padding: 6 },
  narrowTabs: { gap: 0 },
  tab: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: TAB_PADDING,
    borderRadius: radius.pill,
  },
  focused: { backgroundColor: 'rgba(14,15,12,0.07)' },
  lines: { alignSelf: 'stretch' },
  label: {
    lineHeight: 14,
    fontFamily: fontFamily.medium,
    color: colors.ink,
    textAlign: 'center',
  },
  focusedLabel: { fontFamily: fontFamily.bold, color: colors.forest },
  add: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'transparent', // High contrast draws it.
    borderRadius: 28,
    backgroundColor: colors.brightGreen,
    boxShadow: '0px 4px 12px rgba(22,51,0,0.25)',
  },
  pressed: { transform: [{ scale: 0.96 }] },
});
