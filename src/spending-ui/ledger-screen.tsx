import { Redirect } from 'expo-router';
import type { ReactNode } from 'react';

import { useApp } from '@/core/app-state';
import { SPACE_HOME } from '@/shell/last-space';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { DemoWall } from '@/ui/demo';

/**
 * A screen with amounts of the ledger outside the tabs of its space, which a link may open first. Until the amounts are
 * converted to the household's currency, it leads to where that is done.
 */
export function LedgerScreen({ children }: { children: ReactNode }) {
  const { demo } = useApp();
  const { currencyPending } = useHf();
  useHfActive();
  if (demo) return <DemoWall />;
  return currencyPending ? <Redirect href={SPACE_HOME.flow} /> : children;
}
