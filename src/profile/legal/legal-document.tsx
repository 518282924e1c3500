import { StyleSheet, Text, View } from 'react-native';

import { useDateFormat } from '@/core/date-pattern';
import { EFFECTIVE_DATE } from '@/core/settings';
import { useLanguage, useText } from '@/i18n/text';
import { InfoBox } from '@/ui/info-box';
import { PageScrollView } from '@/ui/page-scroll-view';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { isForeignText, legalDoc, type LegalKind } from './legal-doc';

export function LegalDocument({ docKey }: { docKey: LegalKind }) {
  const t = useText();
  const language = useLanguage();
  const formatDate = useDateFormat();
  const { preamble, articles } = legalDoc(docKey, language);
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {isForeignText(language) && (
        <InfoBox tone="warning">
          <Text style={styles.body}>{t('legal.viOnlyNotice')}</Text>
        </InfoBox>
      )}
      <Text style={styles.meta}>{t('legal.effective', { date: formatDate(EFFECTIVE_DATE) })}</Text>
      <Text style={styles.body}>{preamble}</Text>
      {articles.map(({ heading, lead, clauses }, index) => (
        <View key={heading} style={styles.article}>
          <Text role="heading" aria-level={2} style={styles.heading}>
            {t('legal.article', { n: index + 1, title: heading })}
          </Text>
          {lead !== undefined && <Text style={styles.body}>{lead}</Text>}
          {clauses.map((clause, place) => (
            <View key={clause} style={styles.clause}>
              <Text style={[styles.body, styles.number]}>{`${index + 1}.${place + 1}.`}</Text>
              <Text style={[styles.body, styles.grow]}>{clause}</Text>
            </View>
          ))}
        </View>
      ))}
      <Text style={styles.foot}>{t('legal.footer')}</Text>
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xl },
  meta: {
    fontSize: font.tiny,
    fontFamily: fontFamily.medium,
    color: colors.tertiary,
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  body: { ...text.body, lineHeight: 25 },
  article: { gap: spacing.sm, marginTop: spacing.sm },
  heading: { fontSize: font.h4, lineHeight: 26, fontFamily: fontFamily.bold, color: colors.ink },
  clause: { flexDirection: 'row', gap: spacing.sm },
  number: { ...text.num, minWidth: 48, color: colors.slate }, // "14.11." in the widest digits.
  grow: { flex: 1, minWidth: 0 },
  foot: { ...text.muted, marginTop: spacing.md, textAlign: 'center' },
});
