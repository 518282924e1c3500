import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { LANGS, setLanguage } from '@/core/language';
import { type Language, useLanguage, useText } from '@/i18n/text';
import { Flag } from '@/ui/flag';
import { Icon } from '@/ui/icon';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';
import { useToast } from '@/ui/toast';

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
  const showToast = useToast();
  const [open, setOpen] = useState(false);

  async function choose(language: Language) {
    setOpen(false);
    if (language === current) return;
    // The texts come over the network in a browser.
    await setLanguage(language).catch(() => showToast(t('errors.offline'), 'error'));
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
        <Text style={styles.short}>{shortLabels[current]}</Text>
        <Icon name="CaretDown" weight="bold" size={12} color={colors.slate} />
      </Pressable>
      <Sheet visible={open} onClose={() => setOpen(false)} title={t('settings.languageTitle')}>
        <View role="radiogroup" style={styles.list}>
          {LANGS.map(({ code, label, flag }) => (
            <Pressable
              key={code}
              role="radio"
              aria-checked={code === current}
              onPress={() => void choose(code)}
              style={({ pressed }) => [
                styles.row,
                pressed && styles.pressed,
                code === current && styles.current,
              ]}
            >
              <Flag flag={flag} size={28} />
              <Text style={styles.label}>{label}</Text>
              {code === current && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
            </Pressable>
          ))}
        </View>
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
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
  },
  pressed: { backgroundColor: colors.cloud },
  current: { backgroundColor: colors.mint },
  label: { flex: 1, fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
});
