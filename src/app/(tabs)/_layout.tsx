import { useState } from 'react';

import { CashflowSheet } from '@/assets/cashflow-sheet';
import { useApp } from '@/core/app-state';
import { type SpaceTab, SpaceTabs } from '@/shell/space-tabs';

const TABS: readonly SpaceTab[] = [
  { name: 'dashboard', labelKey: 'tabs.report', icon: 'House' },
  { name: 'holdings', labelKey: 'tabs.assets', icon: 'Coins' },
  { name: 'cashflow', labelKey: 'tabs.cashflow', icon: 'Receipt' },
  { name: 'goals', labelKey: 'goals.tab', icon: 'Target' },
];

export default function TabsLayout() {
  const { family, canWrite } = useApp();
  const [adding, setAdding] = useState(false);
  return (
    <>
      <SpaceTabs tabs={TABS} onAdd={!family || canWrite ? () => setAdding(true) : undefined} />
      <CashflowSheet visible={adding} onClose={() => setAdding(false)} />
    </>
  );
}
