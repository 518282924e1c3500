import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { LANGS } from '@/core/language';
import { type Language, useLanguage, useText } from '@/i18n/text';
import { FlagRow } from '@/ui/flag-row';
import { Icon } from '@/ui/icon';
import { RadioGroup } from '@/ui/radio-group';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { useLanguageChoice } from './language-choice';

const shortLabels: Readonly<Record<Language, string>> = {
  vi: 'VI',
  en: 'EN',
  'zh-HK': '繁',
  'zh-CN': '简',
  ja: 'JA',
  ko: 'KO',
};

export function LanguagePicker() {
  const t = useText();
  const current = useLanguage();
  const speak = useLanguageChoice();
  const [open, setOpen] = useState(false);

  function choose(language: Language) {
    setOpen(false);
    if (language !== current) void speak(language);
  }

  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('settings.languageTitle')}
        hitSlop={4}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.pill, pressed && styles.pressed]}
      >
        <Text maxFontSizeMultiplier={1.2} style={styles.short}>
          {shortLabels[current]}
        </Text>
        <Icon name="CaretDown" weight="bold" size={12} color={colors.slate} />
      </Pressable>
      <Sheet visible={open} onClose={() => setOpen(false)} title={t('settings.languageTitle')}>
        <RadioGroup ends label={t('settings.languageTitle')} style={styles.list}>
          {LANGS.map(({ code, label, flag }) => (
            <FlagRow
              key={code}
              flag={flag}
              title={label}
              chosen={code === current}
              onPress={() => choose(code)}
            />
          ))}
        </RadioGroup>
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({
  pill: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    backgroundColor: colors.neutral,
  },
  short: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
  list: { gap: spacing.xs },
  pressed: { backgroundColor: colors.cloud },
});
