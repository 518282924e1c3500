/*
 * Shows either a banner with a retry or a warning box with a button that calls `onAdd`. It does
 * not check the wallets itself: the caller decides when it is rendered.
 */
import { StyleSheet, Text } from 'react-native';

import { useErrorText } from '@/core/errors';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { Button } from '@/ui/button';
import { InfoBox } from '@/ui/info-box';
import { ErrorBanner } from '@/ui/notices';
import { colors, spacing, text } from '@/ui/theme';

/** There is nothing to record entries in, or the wallets could not be read. */
export function NoWallet({ onAdd }: { onAdd: () => void }) {
  const t = useText();
  const errorText = useErrorText();
  const { error, reload } = useHf();
  // The error goes first, so a failed read is not presented as having no wallet. `void` drops what
  // `reload` returns.
  if (error) return <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />;
  return (
    <InfoBox tone="warning" style={styles.box}>
      <Text style={styles.reason}>{t('flow.add.noWallet')}</Text>
      <Button size="sm" variant="secondary" title={t('flow.wallet.add')} onPress={onAdd} />
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.sm },
  reason: { ...text.body, flex: 1, color: colors.warning },
});
