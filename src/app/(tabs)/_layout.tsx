import { usePathname, useRouter } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { GlassTabBar, type TabMeta } from '@/shell/glass-tab-bar';
import { usePreparedTabs } from '@/shell/prepared-tabs';
import { SideNav } from '@/shell/side-nav';
import { useResponsive } from '@/ui/responsive';

const TABS = ['dashboard', 'holdings', 'cashflow', 'goals'] as const;
const META: Record<(typeof TABS)[number], TabMeta> = {
  dashboard: { labelKey: 'tabs.report', icon: 'House' },
  holdings: { labelKey: 'tabs.assets', icon: 'Coins' },
  cashflow: { labelKey: 'tabs.cashflow', icon: 'Receipt' },
  goals: { labelKey: 'goals.tab', icon: 'Target' },
};

export default function TabsLayout() {
  const t = useText();
  const router = useRouter();
  const path = usePathname();
  const { session, family, householdKnown } = useApp();
  const { wide } = useResponsive();
  const withoutHousehold = session !== null && !family;
  const open = TABS.find((name) => path.startsWith(`/${name}`));
  usePreparedTabs(
    TABS.map((name) => `/${name}` as const),
    open && `/${open}`,
    family !== null && householdKnown,
  );
  return (
    <View style={styles.row}>
      {wide && !withoutHousehold && (
        <SideNav
          items={TABS.map((name) => ({ name, label: t(META[name].labelKey), icon: META[name].icon }))}
          activeName={open}
          onSelect={(name) => router.navigate(`/${name}`)}
        />
      )}
      <View style={styles.screens}>
        <Tabs
          screenOptions={{ headerShown: false, freezeOnBlur: true }}
          tabBar={(props) => !wide && !withoutHousehold && <GlassTabBar {...props} tabs={TABS} meta={META} />}
        >
          {TABS.map((name) => (
            <Tabs.Screen key={name} name={name} />
          ))}
        </Tabs>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row' },
  screens: { flex: 1, minWidth: 0 },
});
