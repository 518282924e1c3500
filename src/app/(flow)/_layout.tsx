import { Redirect } from 'expo-router';
import { useState } from 'react';

import { useApp } from '@/core/app-state';
import { QuickAddSheet } from '@/entry/quick-add-sheet';
import { useText } from '@/i18n/text';
import { SPACE_HOME } from '@/shell/last-space';
import { type SpaceTab, SpaceTabs } from '@/shell/space-tabs';
import { useHfActive } from '@/spending/hf-provider';
import { DemoWall } from '@/ui/demo';

const TABS: readonly SpaceTab[] = [
  { name: 'overview', labelKey: 'flow.tabs.overview', icon: 'House' },
  { name: 'transactions', labelKey: 'flow.tabs.transactions', icon: 'Receipt' },
  { name: 'invest', labelKey: 'flow.tabs.invest', icon: 'ChartPieSlice' },
  { name: 'budget', labelKey: 'flow.tabs.budget', icon: 'PiggyBank' },
];

export default function FlowLayout() {
  const t = useText();
  const { session, family, demo, householdKnown, error } = useApp();
  const [adding, setAdding] = useState(false);
  useHfActive();
  if (demo) return <DemoWall screenTitle={t('space.expense')} />;
  // The other space has the way in, and says why the household could not be read.
  if (session && !family && (householdKnown || error !== null)) return <Redirect href={SPACE_HOME.assets} />;
  return (
    <>
      <SpaceTabs tabs={TABS} onAdd={family ? () => setAdding(true) : undefined} />
      <QuickAddSheet visible={adding} onClose={() => setAdding(false)} />
    </>
  );
}
