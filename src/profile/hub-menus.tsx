import { Linking, Platform } from 'react-native';

import { useApp } from '@/core/app-state';
import { currencyMeta, currencyName } from '@/core/currencies';
import { LANGS } from '@/core/language';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useLanguage, useText } from '@/i18n/text';

import { useDatePatternLabel } from './date-pattern-sheet';
import { HubMenu } from './hub-menu';
import { useKnownLine } from './known-line';
import { storeUrlFor } from './store-review';

/** The way to every settings, household and legal screen. */
export function HubMenus({ onDateFormat }: { onDateFormat: () => void }) {
  const t = useText();
  const { family, members, snapshots, baseCurrency, canManage, isOwner, householdKnown } = useApp();
  const known = useKnownLine();
  const code = useLanguage();
  const language = LANGS.find((entry) => entry.code === code);
  const currency = `${currencyName(t, baseCurrency)} (${baseCurrency})`;
  const currencyFlag = householdKnown ? currencyMeta(baseCurrency).flag : undefined;
  const reportsSub = known(t('settings.monthlyReportSub', { count: snapshots.length }));
  const { label: dateLabel } = useDatePatternLabel();
  const reviewPage = storeUrlFor(Platform.OS);
  const rate = reviewPage !== null && (() => void Linking.openURL(reviewPage).catch(() => {}));
  return (
    <>
      <HubMenu
        title="settings.secPersonal"
        rows={[['User', 'settings.personalInfo', t('settings.personalInfoSub'), '/profile/personal']]}
      />
      <HubMenu
        title="settings.secFamily"
        rows={[
          [
            'UsersThree',
            'settings.familyInfo',
            family?.name ?? known(t('settings.familyInfoSub')),
            '/profile/family',
          ],
          [
            'User',
            'settings.members',
            known(t('settings.membersCount', { count: members.length })),
            '/members',
          ],
          ['Clock', 'activityLog.title', t('activityLog.menuSub'), '/profile/activity'],
        ]}
      />
      <HubMenu
        title="settings.secBooks"
        rows={[
          canManage && ['CalendarBlank', 'settings.closeMonth', t('settings.closeMonthSub'), '/close-month'],
          ['TrendUp', 'settings.monthlyReport', reportsSub, '/reports'],
          ['Scroll', 'debtReport.title', t('settings.debtReportSub'), '/debt-report'],
          ['ArrowsLeftRight', 'settings.transfers', t('settings.transfersSub'), '/transfers'],
        ]}
      />
      <HubMenu
        title="settings.secSystem"
        rows={[
          ['ShieldCheck', 'settings.security', t('settings.securitySub'), '/profile/security'],
          NOTIF_SUPPORTED && [
            'Bell',
            'settings.notifications',
            t('settings.notificationsSub'),
            '/profile/notifications',
          ],
          [
            'Coins',
            'settings.baseCurrency',
            known(currency),
            isOwner ? '/profile/currency' : undefined,
            currencyFlag,
          ],
          ['Translate', 'settings.language', language?.label ?? code, '/profile/language', language?.flag],
          ['CalendarBlank', 'flow.account.dateFormat', dateLabel, onDateFormat],
          ['DownloadSimple', 'exportData.title', t('settings.exportSub'), '/profile/export'],
        ]}
      />
      <HubMenu
        title="settings.secSay"
        rows={[
          ['ChatText', 'settings.feedback', t('settings.feedbackSub'), '/feedback'],
          rate && ['Star', 'settings.rate', t('settings.rateSub'), rate],
        ]}
      />
      <HubMenu
        title="settings.secPolicy"
        rows={[
          ['Scroll', 'settings.privacyPolicy', t('settings.privacyPolicySub'), '/profile/privacy-policy'],
          ['FileText', 'settings.terms', t('settings.termsSub'), '/profile/terms'],
          ['HandHeart', 'settings.privacy', t('settings.privacySub'), '/profile/privacy'],
          ['Check', 'settings.consent', t('settings.consentSub'), '/profile/consent'],
        ]}
      />
    </>
  );
}
