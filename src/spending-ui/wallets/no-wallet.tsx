import { StyleSheet, Text } from 'react-native';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { InfoBox } from '@/ui/info-box';
import { colors, spacing, text } from '@/ui/theme';

/** There is nothing to record entries in yet. */
export function NoWallet({ onAdd }: { onAdd: () => void }) {
  const t = useText();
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
