import { Redirect, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { EntryMode } from '@/entry/entry-mode';
import { QuickAddSheet } from '@/entry/quick-add-sheet';
import { RightGate } from '@/household/record-gate';
import { SPACE_HOME } from '@/shell/last-space';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

/** What a link may ask for. */
const MODES: Readonly<Partial<Record<string, EntryMode>>> = { voice: 'sentence', keypad: 'keypad' };

const single = (value: string | string[] | undefined) => (typeof value === 'string' ? value : '');

/** Lets a shortcut outside the app record an entry: /flow/quick?text=Coffee 45k */
export default function FlowQuick() {
  const { text, mode } = useLocalSearchParams<{ text?: string | string[]; mode?: string | string[] }>();
  const { demo, loading, session, family, householdKnown } = useApp();
  const { loading: ledgerLoading, currencyPending } = useHf();
  const [done, setDone] = useState(false);
  useHfActive();
  if (!demo && !loading && !session) return <Redirect href="/" />;
  // Waits for its turn when another screen lies above. Until the ledger is converted, only that can be done there.
  if (done || currencyPending) return <Redirect href={SPACE_HOME.flow} />;
  if (householdKnown && !family) return <Redirect href={SPACE_HOME.assets} />;
  return (
    <RightGate title="tabs.addTransaction">
      {ledgerLoading ? (
        <View style={styles.page}>
          <SkeletonScreen parts={['list']} />
        </View>
      ) : (
        <QuickAddSheet
          visible
          sentence={single(text)}
          mode={MODES[single(mode)]}
          onClose={() => setDone(true)}
        />
      )}
    </RightGate>
  );
}

const styles = StyleSheet.create({ page: { padding: spacing.md } });
