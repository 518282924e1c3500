import { type Href, useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { type ConsentChoices, REQUIRED_PURPOSES, type RequiredPurpose } from '@/core/consent';
import { useText } from '@/i18n/text';
import { Checkbox, CHOICE_SIZE } from '@/ui/choice';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

const documents = {
  terms: '/profile/terms',
  core_processing: '/profile/privacy-policy',
} satisfies Record<RequiredPurpose, Href>;

type ConsentChecklistProps = { value: ConsentChoices; onChange: (choices: ConsentChoices) => void };

export function ConsentChecklist({ value, onChange }: ConsentChecklistProps) {
  const t = useText();
  const router = useRouter();
  return (
    <View style={styles.list}>
      {REQUIRED_PURPOSES.map((purpose) => (
        <View key={purpose} style={styles.item}>
          <Pressable
            role="checkbox"
            aria-checked={value[purpose]}
            aria-label={t(`consent.${purpose}.label`)}
            hitSlop={10}
            onPress={() => onChange({ ...value, [purpose]: !value[purpose] })}
            style={styles.choice}
          >
            <Checkbox checked={value[purpose]} />
            <Text style={styles.label}>
              {t(`consent.${purpose}.label`)}
              <Text style={styles.required}>{'\u00a0*'}</Text>
            </Text>
          </Pressable>
          <Text style={styles.description}>{t(`consent.${purpose}.desc`)}</Text>
          <Pressable
            role="link"
            aria-label={`${t('consent.read')}: ${t(`consent.${purpose}.label`)}`}
            hitSlop={8}
            onPress={() => router.push(documents[purpose])}
            style={styles.document}
          >
            <Text style={styles.link}>{t('consent.read')}</Text>
          </Pressable>
        </View>
      ))}
      <Text style={text.smallPrint}>{t('consent.requiredNote')}</Text>
    </View>
  );
}

const indent = CHOICE_SIZE + spacing.md;

const styles = StyleSheet.create({
  list: { gap: spacing.lg },
  item: { gap: spacing.sm },
  choice: { flexDirection: 'row', gap: spacing.md },
  label: { ...text.title, flex: 1, lineHeight: CHOICE_SIZE },
  required: { color: colors.danger },
  description: { ...text.paragraph, marginLeft: indent },
  document: { alignSelf: 'flex-start', marginLeft: indent, paddingVertical: spacing.xs },
  link: {
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.forest,
    textDecorationLine: 'underline',
  },
});
