import { StyleSheet, Text, View } from 'react-native';

import { type TextKey, useText } from '@/i18n/text';
import type { IconName } from '@/ui/icon';
import { PageScrollView } from '@/ui/page-scroll-view';
import { RowIcon } from '@/ui/settings';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

const PRIVACY_SECTIONS: readonly { glyph: IconName; titleKey: TextKey; bodyKey: TextKey }[] = [
  { glyph: 'ShieldCheck', titleKey: 'privacyPage.s1title', bodyKey: 'privacyPage.s1body' },
  { glyph: 'HandCoins', titleKey: 'privacyPage.s2title', bodyKey: 'privacyPage.s2body' },
  { glyph: 'Eye', titleKey: 'privacyPage.s3title', bodyKey: 'privacyPage.s3body' },
  { glyph: 'LockKey', titleKey: 'privacyPage.s4title', bodyKey: 'privacyPage.s4body' },
  { glyph: 'Trash', titleKey: 'privacyPage.s5title', bodyKey: 'privacyPage.s5body' },
  { glyph: 'Scroll', titleKey: 'privacyPage.s6title', bodyKey: 'privacyPage.s6body' },
];

export function PrivacyCommitments() {
  const t = useText();
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <Text style={styles.body}>{t('privacyPage.lead')}</Text>
      {PRIVACY_SECTIONS.map(({ glyph, titleKey, bodyKey }) => (
        <View key={titleKey} style={styles.section}>
          <View style={styles.head}>
            <RowIcon name={glyph} />
            <Text role="heading" aria-level={2} style={styles.title}>
              {t(titleKey)}
            </Text>
          </View>
          <Text style={styles.body}>{t(bodyKey)}</Text>
        </View>
      ))}
      <Text style={styles.foot}>{t('privacyPage.footer')}</Text>
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xl },
  section: {
    gap: 12,
    padding: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, fontSize: font.body, lineHeight: 22, fontFamily: fontFamily.bold, color: colors.ink },
  body: { fontSize: font.body, lineHeight: 24, fontFamily: fontFamily.regular, color: colors.slate },
  foot: { ...text.muted, textAlign: 'center' },
});
