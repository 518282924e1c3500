import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useErrorText } from '@/core/errors';
import { useText } from '@/i18n/text';
import { type HfTxns, useHf } from '@/spending/hf-provider';
import { ErrorBanner } from '@/ui/error-banner';
import { type SkeletonPart, SkeletonScreen } from '@/ui/skeleton';
import { colors, text } from '@/ui/theme';

type EntriesGateProps = {
  entries: HfTxns;
  /** What stands for the content until they have been read. */
  skeleton: readonly SkeletonPart[];
  count?: number;
  children: ReactNode;
};

/** In front of whatever shows the entries of a range, which still load, could not be read or are cut off. */
export function EntriesGate({ entries, skeleton, count, children }: EntriesGateProps) {
  const t = useText();
  const errorText = useErrorText();
  const { error: ledgerError, reload } = useHf();
  const { loading, error, truncated, incomplete } = entries;
  return (
    <>
      {error && !ledgerError && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {truncated && <Text style={styles.truncated}>{t('flow.txn.truncated')}</Text>}
      {loading ? <SkeletonScreen parts={skeleton} count={count} /> : !incomplete && children}
    </>
  );
}

const styles = StyleSheet.create({ truncated: { ...text.fine, color: colors.warning } });
