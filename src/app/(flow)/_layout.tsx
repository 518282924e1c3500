import { Redirect, useRouter } from 'expo-router';
import { lazy, Suspense, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { takeUnfinishedTrip } from '@/entry/ai/receipt-trip';
import { QuickAddSheet } from '@/entry/quick-add-sheet';
import { findUnanswered } from '@/entry/unanswered-entry';
import { SPACE_HOME } from '@/shell/last-space';
import { patiently } from '@/shell/missing-code';
import { beginEntry, begunEntry } from '@/shell/space-change';
import { type SpaceTab, SpaceTabs } from '@/shell/space-tabs';
import { useSpaceWelcome } from '@/shell/space-welcome';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { DemoWall } from '@/ui/demo';

const TABS: readonly SpaceTab[] = [
  { name: 'overview', labelKey: 'flow.tabs.overview', icon: 'House' },
  { name: 'transactions', labelKey: 'flow.tabs.transactions', icon: 'Receipt' },
  { name: 'invest', labelKey: 'flow.tabs.invest', icon: 'ChartPieSlice' },
  { name: 'budget', labelKey: 'flow.tabs.budget', icon: 'PiggyBank' },
];

// Almost nobody ever sees it.
const CurrencyGate = lazy(patiently(() => import('@/spending-ui/currency-gate')));
const FlowReminderWatcher = lazy(
  patiently(async () => ({
    default: (await import('@/reminders/flow-reminder-watcher')).FlowReminderWatcher,
  })),
);

/** Leads whoever took a picture of a receipt while the phone ended the app back to where they were. */
function useReturnFromCamera() {
  const router = useRouter();
  useEffect(() => {
    void takeUnfinishedTrip().then((text) => {
      if (text !== null) router.push({ pathname: '/flow/ai-entry', params: { text, photo: 'left' } });
    });
  }, [router]);
}

export default function FlowLayout() {
  const { session, family, demo, householdKnown } = useApp();
  const { currencyPending, reload, loading, error } = useHf();
  // The amount that a new entry begins with, or 0; null while none is added.
  const [adding, setAdding] = useState(begunEntry);
  const covered = useSpaceWelcome() !== null;
  useHfActive();
  useReturnFromCamera();
  useEffect(() => beginEntry(null), []);
  // An amount goes on only in the currency that it was typed in.
  const readFor = loading || error || !householdKnown ? undefined : session?.user.id;
  useEffect(() => {
    if (readFor) void findUnanswered(readFor).then((found) => found && setAdding((amount) => amount ?? 0));
  }, [readFor]);

  if (demo) return <DemoWall back />;
  // The other space has the way in.
  if (session && !family && householdKnown) return <Redirect href={SPACE_HOME.assets} />;
  return (
    <>
      {/* They stay while the gate stands before them: tabs that come back into their place lose the open one. */}
      <View style={[styles.space, currencyPending && styles.gated]}>
        <SpaceTabs tabs={TABS} onAdd={family ? () => setAdding(0) : undefined} />
      </View>
      {!currencyPending && (
        <QuickAddSheet
          visible={adding !== null && !covered}
          prefill={adding ? { amount: adding, categoryId: null, note: '' } : null}
          onClose={() => setAdding(null)}
        />
      )}
      <Suspense>
        {currencyPending && (
          <CurrencyGate
            // What was typed for one pair of currencies must not convert another.
            key={`${currencyPending.from} ${currencyPending.to}`}
            pending={currencyPending}
            onDone={reload}
          />
        )}
        {/* Nobody is reminded of amounts that may be in another currency. */}
        {currencyPending === null && <FlowReminderWatcher />}
      </Suspense>
    </>
  );
}

const styles = StyleSheet.create({ space: { flex: 1 }, gated: { display: 'none' } });
