import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { colors, spacing, text } from '@/ui/theme';

/** Why an emergency fund cannot draw on just any asset. */
export function EmergencyOnly() {
  const t = useText();
  const { canWrite } = useApp();
  return (
    <InfoBox tone="mint" style={styles.box}>
      <Icon name="Lock" size={18} color={colors.forest} />
      <View style={styles.texts}>
        <Text style={text.title}>{t('goals.ef.lockedTitle')}</Text>
        {canWrite && <Text style={text.fine}>{t('goals.ef.lockedNote')}</Text>}
      </View>
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', gap: spacing.sm },
  texts: { flex: 1, gap: 2 },
});
