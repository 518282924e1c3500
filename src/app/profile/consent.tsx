import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { setAiConsent } from '@/core/ai';
import { useApp } from '@/core/app-state';
import { type ConsentPurpose, type ConsentRow, fetchConsentRows, isGranted } from '@/core/consent';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { useRead } from '@/core/read';
import { POLICY_VERSION } from '@/core/settings';
import { useText } from '@/i18n/text';
import { policyDateOf } from '@/profile/legal/policy-date';
import { DemoWall } from '@/ui/demo';
import { ErrorBanner } from '@/ui/error-banner';
import { InfoBox } from '@/ui/info-box';
import { PageScrollView } from '@/ui/page-scroll-view';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function ConsentSettings() {
  const errorText = useErrorText();
  const { demo } = useApp();
  const { data: rows, error, waiting, reload } = useRead('consent', fetchConsentRows);
  if (demo) return <DemoWall />;
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {waiting && <SkeletonScreen parts={['list']} />}
      {rows && <Given rows={rows} reload={reload} />}
    </PageScrollView>
  );
}

/** A newer version than this build's counts too. */
const isLatest = (rows: readonly ConsentRow[], purpose: ConsentPurpose) =>
  rows.some((row) => row.purpose === purpose && row.policy_version >= POLICY_VERSION);

function Given({ rows, reload }: { rows: readonly ConsentRow[]; reload: () => Promise<void> }) {
  const t = useText();
  const router = useRouter();
  const dateText = useDateFormat();
  const { busy, write } = useWrite();
  const policyDate = policyDateOf();
  const answer = (purpose: ConsentPurpose) => t(isGranted(rows, purpose) ? 'common.yes' : 'common.no');
  const version = (purpose: ConsentPurpose) =>
    t(isLatest(rows, purpose) ? 'consentSettings.current' : 'consentSettings.oldVersion');
  const aiGranted = isGranted(rows, 'ai_processing');

  return (
    <>
      <Text style={text.body}>{t('consentSettings.lead')}</Text>
      <SettingsSection title={t('consentSettings.secGiven')}>
        <SettingsRow
          title={t('consent.terms.label')}
          sub={version('terms')}
          trailing={answer('terms')}
          onPress={() => router.push('/profile/terms')}
        />
        <SettingsRow
          title={t('consent.core_processing.label')}
          sub={version('core_processing')}
          trailing={answer('core_processing')}
          onPress={() => router.push('/profile/privacy-policy')}
        />
      </SettingsSection>
      {rows.some(({ purpose }) => purpose === 'ai_processing') && (
        <SettingsSection title={t('consentSettings.secAi')}>
          <SettingsRow
            title={t('ai.consentRow')}
            sub={t('ai.consentRowSub')}
            trailing={answer('ai_processing')}
            disabled={busy}
            onPress={() =>
              void write(() => setAiConsent(!aiGranted), {
                done: t(aiGranted ? 'ai.consentWithdrawn' : 'ai.consentGranted'),
                refresh: reload,
              })
            }
          />
        </SettingsSection>
      )}
      <InfoBox tone="warning">
        <Text style={text.title}>{t('consentSettings.withdrawTitle')}</Text>
        <Text style={text.paragraph}>{t('consentSettings.withdrawBody')}</Text>
      </InfoBox>
      {policyDate !== null && (
        <Text style={[text.fine, styles.centred]}>
          {t('consentSettings.version', { date: dateText(policyDate) })}
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  centred: { textAlign: 'center' },
});
