import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { LANGS, setLanguage } from '@/core/language';
import { useLanguage, useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Flag } from '@/ui/flag';
import { useLeaveScreen } from '@/ui/leave-screen';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { spacing } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function LanguageScreen() {
  const t = useText();
  const current = useLanguage();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const [chosen, setChosen] = useState(current);

  async function confirm() {
    try {
      await setLanguage(chosen);
    } catch {
      // The texts come over the network in a browser.
      return showToast(t('errors.offline'), 'error');
    }
    leave();
  }

  return (
    <ScrollView contentContainerStyle={styles.page}>
      <View role="radiogroup" aria-label={t('settings.languageTitle')}>
        <SettingsSection>
          {LANGS.map(({ code, label, flag }) => (
            <SettingsRow
              key={code}
              left={<Flag flag={flag} size={32} />}
              title={label}
              checked={code === chosen}
              onPress={() => setChosen(code)}
            />
          ))}
        </SettingsSection>
      </View>
      <Button title={t('common.confirm')} disabled={chosen === current} onPress={confirm} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xl },
});
