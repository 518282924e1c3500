import { type Href, useRouter } from 'expo-router';
import { Linking, Platform } from 'react-native';

import { useApp } from '@/core/app-state';
import { currencyMeta, currencyName } from '@/core/currencies';
import { LANGS } from '@/core/language';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useLanguage, useText } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { colors } from '@/ui/theme';

import { useDatePatternLabel } from './date-pattern-sheet';
import { MenuRow, MenuSection } from './menu';
import { storeUrlFor } from './store-review';

type HubRowProps = {
  icon: IconName;
  title: string;
  sub: string;
  /** A screen or what else a press does; without it the row only informs. */
  opens?: Href | (() => void);
  last?: boolean;
};

function HubRow({ icon, opens, ...row }: HubRowProps) {
  const router = useRouter();
  const press = typeof opens === 'function' ? opens : opens && (() => router.push(opens));
  return <MenuRow icon={<Icon name={icon} size={22} color={colors.forest} />} onPress={press} {...row} />;
}

/** The way to every settings, household and legal screen. */
export function HubMenus({ onDateFormat }: { onDateFormat: () => void }) {
  const t = useText();
  return (
    <>
      <MenuSection title={t('settings.secPersonal')}>
        <HubRow
          icon="User"
          title={t('settings.personalInfo')}
          sub={t('settings.personalInfoSub')}
          opens="/profile/personal"
          last
        />
      </MenuSection>
      <HouseholdMenu />
      <BooksMenu />
      <SystemMenu onDateFormat={onDateFormat} />
      <TalkMenu />
      <MenuSection title={t('settings.secPolicy')}>
        <HubRow
          icon="Scroll"
          title={t('settings.privacyPolicy')}
          sub={t('settings.privacyPolicySub')}
          opens="/profile/privacy-policy"
        />
        <HubRow
          icon="FileText"
          title={t('settings.terms')}
          sub={t('settings.termsSub')}
          opens="/profile/terms"
        />
        <HubRow
          icon="HandHeart"
          title={t('settings.privacy')}
          sub={t('settings.privacySub')}
          opens="/profile/privacy"
        />
        <HubRow
          icon="Check"
          title={t('settings.consent')}
          sub={t('settings.consentSub')}
          opens="/profile/consent"
          last
        />
      </MenuSection>
    </>
  );
}

function HouseholdMenu() {
  const t = useText();
  const { family, members } = useApp();
  return (
    <MenuSection title={t('settings.secFamily')}>
      <HubRow
        icon="UsersThree"
        title={t('settings.familyInfo')}
        sub={family?.name ?? t('settings.familyInfoSub')}
        opens="/profile/family"
      />
      <HubRow
        icon="User"
        title={t('settings.members')}
        sub={t('settings.membersCount', { count: members.length })}
        opens="/members"
      />
      <HubRow
        icon="Clock"
        title={t('activityLog.title')}
        sub={t('activityLog.menuSub')}
        opens="/profile/activity"
        last
      />
    </MenuSection>
  );
}

function BooksMenu() {
  const t = useText();
  const { canManage, snapshots } = useApp();
  return (
    <MenuSection title={t('settings.secBooks')}>
      {canManage && (
        <HubRow
          icon="CalendarBlank"
          title={t('settings.closeMonth')}
          sub={t('settings.closeMonthSub')}
          opens="/close-month"
        />
      )}
      <HubRow
        icon="TrendUp"
        title={t('settings.monthlyReport')}
        sub={t('settings.monthlyReportSub', { count: snapshots.length })}
        opens="/reports"
      />
      <HubRow
        icon="Scroll"
        title={t('debtReport.title')}
        sub={t('settings.debtReportSub')}
        opens="/debt-report"
      />
      <HubRow
        icon="ArrowsLeftRight"
        title={t('settings.transfers')}
        sub={t('settings.transfersSub')}
        opens="/transfers"
        last
      />
    </MenuSection>
  );
}

function SystemMenu({ onDateFormat }: { onDateFormat: () => void }) {
  const t = useText();
  const { isOwner, baseCurrency } = useApp();
  const code = useLanguage();
  const language = LANGS.find((entry) => entry.code === code) ?? LANGS[0];
  const { label: dateLabel } = useDatePatternLabel();
  return (
    <MenuSection title={t('settings.secSystem')}>
      <HubRow
        icon="ShieldCheck"
        title={t('settings.security')}
        sub={t('settings.securitySub')}
        opens="/profile/security"
      />
      {NOTIF_SUPPORTED && (
        <HubRow
          icon="Bell"
          title={t('settings.notifications')}
          sub={t('settings.notificationsSub')}
          opens="/profile/notifications"
        />
      )}
      <HubRow
        icon="Coins"
        title={t('settings.baseCurrency')}
        sub={`${currencyMeta(baseCurrency).flag} ${currencyName(t, baseCurrency)} (${baseCurrency})`}
        opens={isOwner ? '/profile/currency' : undefined}
      />
      <HubRow
        icon="Translate"
        title={t('settings.language')}
        sub={`${language?.flag} ${language?.label}`}
        opens="/profile/language"
      />
      <HubRow
        icon="CalendarBlank"
        title={t('flow.account.dateFormat')}
        sub={dateLabel}
        opens={onDateFormat}
      />
      <HubRow
        icon="DownloadSimple"
        title={t('exportData.title')}
        sub={t('settings.exportSub')}
        opens="/profile/export"
        last
      />
    </MenuSection>
  );
}

function TalkMenu() {
  const t = useText();
  const reviewPage = storeUrlFor(Platform.OS);
  return (
    <MenuSection title={t('settings.secSay')}>
      <HubRow
        icon="ChatText"
        title={t('settings.feedback')}
        sub={t('settings.feedbackSub')}
        opens="/feedback"
        last={!reviewPage}
      />
      {reviewPage && (
        <HubRow
          icon="Star"
          title={t('settings.rate')}
          sub={t('settings.rateSub')}
          opens={() => void Linking.openURL(reviewPage).catch(() => {})}
          last
        />
      )}
    </MenuSection>
  );
}
