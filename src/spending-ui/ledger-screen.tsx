import { Redirect } from 'expo-router';
import type { ReactNode } from 'react';

import { useApp } from '@/core/app-state';
import { type TextKey, useText } from '@/i18n/text';
import { SPACE_HOME } from '@/shell/last-space';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { DemoWall } from '@/ui/demo';

type LedgerScreenProps = { title: TextKey; children: ReactNode };

/**
 * A screen with amounts of the ledger outside the tabs of its space, which a link may open first. Until the amounts are
 * converted to the household's currency, it leads to where that is done.
 */
export function LedgerScreen({ title, children }: LedgerScreenProps) {
  const t = useText();
  const { demo } = useApp();
  const { currencyPending } = useHf();
  useHfActive();
  if (demo) return <DemoWall screenTitle={t(title)} />;
  return currencyPending ? <Redirect href={SPACE_HOME.flow} /> : children;
}
