import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { accountName } from '@/core/account-name';
import { useAiEnabled } from '@/core/ai';
import { useApp } from '@/core/app-state';
import { currencyMeta, currencyName } from '@/core/currencies';
import { maskEmail } from '@/core/email';
import { useErrorText } from '@/core/errors';
import { LANGS } from '@/core/language';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useLanguage, useText } from '@/i18n/text';
import { BuildFooter } from '@/profile/build-footer';
import { DatePatternSheet, useDatePatternLabel } from '@/profile/date-pattern-sheet';
import { HubMenu } from '@/profile/hub-menu';
import { unknownLine, useKnownLine } from '@/profile/known-line';
import { MenuRow, MenuSection } from '@/profile/menu';
import { SignOutButton } from '@/profile/sign-out-button';
import { refreshFlowReminders } from '@/reminders/flow-reminders';
import { dropFlowReminders } from '@/reminders/reminders';
import { PaydaySheet, usePaydayText } from '@/spending-ui/payday-sheet';
import { useLedgerUnread } from '@/spending-ui/use-ledger-unread';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { deleteMyExpenseData } from '@/spending/settings-requests';
import { Avatar } from '@/ui/avatar';
import { useConfirm } from '@/ui/confirm';
import { DemoWall } from '@/ui/demo';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { LedgerRefresh } from '@/ui/ledger-refresh';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Switch } from '@/ui/switch';
import { TextLink } from '@/ui/text-link';
import { colors, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

export default function FlowAccountScreen() {
  const { demo } = useApp();
  useHfActive();
  if (demo) return <DemoWall />;
  return (
    <PageScrollView contentContainerStyle={styles.page} refreshControl={<LedgerRefresh />}>
      <Person />
      <Menus />
      <WaysOut />
      <BuildFooter />
    </PageScrollView>
  );
}

function Person() {
  const { me, session } = useApp();
  const known = useKnownLine();
  const name = me?.name ?? accountName(session);
  return (
    <View style={styles.person}>
      <Avatar size={72} name={name} uri={me?.avatar_url} />
      <Text style={styles.name}>{name || known('—')}</Text>
      <FitText style={text.muted}>{maskEmail(session?.user.email)}</FitText>
    </View>
  );
}

function Menus() {
  const t = useText();
  const code = useLanguage();
  const { session, family, members, baseCurrency, isOwner, householdKnown } = useApp();
  const known = useKnownLine();
  const { wallets, error } = useHf();
  const unread = useLedgerUnread();
  const aiEnabled = useAiEnabled(session !== null);
  const { label: dateLabel } = useDatePatternLabel();
  const [sheet, setSheet] = useState<'payday' | 'dates' | null>(null);
  const language = LANGS.find((entry) => entry.code === code) ?? LANGS[0];
  const paydayText = usePaydayText();
  return (
    <>
      <HubMenu
        title="flow.account.general"
        rows={[
          [
            'Wallet',
            'flow.account.wallets',
            unread ? unknownLine(error) : t('flow.account.walletsSub', { count: wallets.length }),
            '/flow/wallets',
          ],
          (family || !householdKnown) && [
            'User',
            'settings.members',
            known(t('settings.membersCount', { count: members.length })),
            '/members',
          ],
          ['ChartPieSlice', 'flow.account.categories', t('flow.account.categoriesSub'), '/flow/categories'],
          ['Tag', 'flow.tags.label', t('flow.account.tagsSub'), '/flow/tags'],
          ['FileArrowUp', 'flow.import.title', t('flow.import.menuSub'), '/flow/import'],
          aiEnabled && ['Sparkle', 'ai.entryTitle', t('ai.menuSub'), '/flow/ai-entry'],
        ]}
      />
      <HubMenu
        title="flow.account.format"
        rows={[
          ['CalendarCheck', 'flow.account.payday', paydayText, () => setSheet('payday')],
          ['CalendarBlank', 'flow.account.dateFormat', dateLabel, () => setSheet('dates')],
          [
            'Coins',
            'flow.account.currency',
            known(`${currencyName(t, baseCurrency)} (${baseCurrency})`),
            isOwner ? '/profile/currency' : undefined,
            householdKnown ? currencyMeta(baseCurrency).flag : undefined,
          ],
          [
            'Translate',
            'flow.account.language',
            language?.label ?? code,
            '/profile/language',
            language?.flag,
          ],
        ]}
      />
      <SharingSwitch />
      <HubMenu
        title="flow.account.system"
        rows={[
          ['LockKey', 'flow.account.security', '', '/profile/security'],
          NOTIF_SUPPORTED && ['Bell', 'flow.account.notifications', '', '/profile/notifications'],
          ['DownloadSimple', 'flow.account.export', '', '/profile/export'],
        ]}
      />
      <HubMenu
        title="flow.account.policy"
        rows={[
          ['Scroll', 'flow.account.privacyPolicy', '', '/profile/privacy-policy'],
          ['FileText', 'flow.account.terms', '', '/profile/terms'],
        ]}
      />
      <PaydaySheet visible={sheet === 'payday'} onClose={() => setSheet(null)} />
      <DatePatternSheet visible={sheet === 'dates'} onClose={() => setSheet(null)} />
    </>
  );
}

/** Whether the household sees the person's monthly totals. */
function SharingSwitch() {
  const t = useText();
  const showToast = useToast();
  const errorText = useErrorText();
  const { includeInWealth, setIncludeInWealth } = useHf();

  async function toggle(on: boolean) {
    const { error } = await setIncludeInWealth(on);
    if (error) showToast(errorText(error), 'error');
  }

  return (
    <MenuSection title={t('flow.account.wealth')}>
      <MenuRow
        icon={<Icon name="ChartPieSlice" size={22} color={colors.forest} />}
        title={t('flow.account.includeInWealth')}
        sub={t('flow.account.includeInWealthSub')}
        right={
          <Switch
            label={t('flow.account.includeInWealth')}
            value={includeInWealth}
            onChange={(on) => void toggle(on)}
          />
        }
      />
    </MenuSection>
  );
}

function WaysOut() {
  const t = useText();
  const router = useRouter();
  const confirm = useConfirm();
  const { reload } = useHf();
  const { busy, write } = useWrite();

  async function eraseSpending() {
    const agreed = await confirm({
      image: SYSTEM.warning,
      title: t('flow.account.deleteDataTitle'),
      message: t('flow.account.deleteDataMsg'),
      confirmLabel: t('flow.account.deleteDataBtn'),
      danger: true,
    });
    if (!agreed) return;
    const erased = await write(deleteMyExpenseData, {
      done: t('flow.account.deleteDataDone'),
      refresh: reload,
    });
    // No reminder may name a subscription that is gone, also while nothing plans them anew.
    if (erased) await dropFlowReminders({ enabled: true, flowDaily: true, flowSubs: false }).catch(() => {});
    refreshFlowReminders();
  }

  return (
    <View style={styles.ways}>
      <SignOutButton title={t('flow.account.signOut')} />
      <TextLink
        danger
        title={t('flow.account.deleteData')}
        disabled={busy}
        onPress={() => void eraseSpending()}
      />
      <TextLink
        danger
        title={t('flow.account.deleteAccount')}
        onPress={() => router.push('/profile/delete-account')}
      />
      <Text style={[text.fine, styles.centred]}>{t('flow.account.deleteHint')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  person: { alignItems: 'center', gap: 4 },
  name: { ...text.h4, marginTop: spacing.sm, maxWidth: '100%', textAlign: 'center' },
  ways: { gap: spacing.md },
  centred: { textAlign: 'center' },
});
