import { type SpaceTab, SpaceTabs } from '@/shell/space-tabs';

const TABS: readonly SpaceTab[] = [
  { name: 'dashboard', labelKey: 'tabs.report', icon: 'House' },
  { name: 'holdings', labelKey: 'tabs.assets', icon: 'Coins' },
  { name: 'cashflow', labelKey: 'tabs.cashflow', icon: 'Receipt' },
  { name: 'goals', labelKey: 'goals.tab', icon: 'Target' },
];

export default function TabsLayout() {
  return <SpaceTabs tabs={TABS} />;
}
