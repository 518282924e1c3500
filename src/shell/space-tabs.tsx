import { usePathname, useRouter } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { type TextKey, useText } from '@/i18n/text';
import { SIDE_NAV_WIDTH, useResponsive } from '@/ui/responsive';
import type { TabIconName } from '@/ui/tab-icon';

import { GlassTabBar } from './glass-tab-bar';
import { usePreparedTabs } from './prepared-tabs';
import { framed } from './screen-frame';
import { SideNav } from './side-nav';
import { TabScene } from './tab-scene';

type WealthTab = 'dashboard' | 'holdings' | 'cashflow' | 'goals';
type ExpenseTab = 'overview' | 'transactions' | 'invest' | 'budget';

/** A tab by the name of its route, which is also its path. */
export type SpaceTab = { name: WealthTab | ExpenseTab; labelKey: TextKey; icon: TabIconName };

type SpaceTabsProps = {
  tabs: readonly SpaceTab[];
  /** Without it there is no add button. */
  onAdd?: () => void;
};

/** The tabs of one space: a bar over its screens on phones, a rail beside them on wide windows. */
export function SpaceTabs({ tabs, onAdd }: SpaceTabsProps) {
  const t = useText();
  const router = useRouter();
  const path = usePathname();
  const { session, family, householdKnown } = useApp();
  const { wide } = useResponsive();
  const open = tabs.find(({ name }) => path.startsWith(`/${name}`))?.name;
  usePreparedTabs(
    tabs.map(({ name }) => `/${name}` as const),
    open && `/${open}`,
    family !== null && householdKnown,
  );
  // Whoever has yet to start a household has nowhere to go.
  const chrome = session === null || family !== null;
  const items = tabs.map(({ name, labelKey, icon }) => ({ name, label: t(labelKey), icon }));
  return (
    <View style={styles.row}>
      {/* Nothing moves aside for the rail once the household is there. */}
      {wide && !chrome && !householdKnown && <View style={styles.railRoom} />}
      {wide && chrome && (
        <SideNav
          items={items}
          activeName={open}
          onSelect={(name) => router.navigate(`/${name}`)}
          onAdd={onAdd}
        />
      )}
      <View style={styles.screens}>
        <Tabs
          screenOptions={{ headerShown: false }}
          screenLayout={(screen) => <TabScene>{framed(screen)}</TabScene>}
          tabBar={(props) => !wide && chrome && <GlassTabBar {...props} items={items} onAdd={onAdd} />}
        >
          {items.map(({ name, label }) => (
            <Tabs.Screen key={name} name={name} options={{ title: label }} />
          ))}
        </Tabs>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row' },
  railRoom: { width: SIDE_NAV_WIDTH },
  screens: { flex: 1, minWidth: 0 },
});
