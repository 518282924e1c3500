/*
 * Lets somebody pick the app's language from a list and apply it with a button. Tapping a row only
 * marks it; the choice takes effect on confirming, and the screen closes if that worked.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { LANGS } from '@/core/language';
import { useLanguage, useText } from '@/i18n/text';
import { useLanguageChoice } from '@/shell/language-choice';
import { Button } from '@/ui/button';
import { Flag } from '@/ui/flag';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageScrollView } from '@/ui/page-scroll-view';
import { RadioGroup } from '@/ui/radio-group';
import { buttonColumn } from '@/ui/responsive';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { spacing } from '@/ui/theme';

export default function LanguageScreen() {
  const t = useText();
  const current = useLanguage();
  const leave = useLeaveScreen();
  const choose = useLanguageChoice();
  // Starts at the language in use, so the button stays disabled until another one is marked, and
  // again if the mark goes back.
  const [chosen, setChosen] = useState(current);

  // When the choice does not go through, the screen stays open with the row still marked, ready
  // for another try.
  async function confirm() {
    if (await choose(chosen)) leave();
  }

  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <RadioGroup label={t('settings.languageTitle')}>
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
      </RadioGroup>
      <Button
        style={buttonColumn}
        title={t('common.confirm')}
        disabled={chosen === current}
        onPress={confirm}
      />
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xl },
});
