import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';

import { accountName } from '@/core/account-name';
import { useApp } from '@/core/app-state';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { newHousehold, OnboardFamily } from '@/household/onboarding';
import { FILTER_ALL, OWNER_SHARED, presentHolder } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { useChosenRange } from '@/ledger/chosen-range';
import { PhoneDashboard } from '@/overview/dashboard-phone';
import { WideDashboard } from '@/overview/dashboard-wide';
import { PersonFilterButton, PersonFilterSheet } from '@/overview/person-filter';
import { useWealthOverview } from '@/overview/wealth-overview';
import { WealthPage } from '@/overview/wealth-page';
import { InboxButton } from '@/reminders/inbox-button';
import { ProfileAvatarButton } from '@/shell/profile-avatar-button';
import { useSpaceSheet } from '@/shell/space-sheet';
import { useResetOnBlur } from '@/ui/reset-on-blur';
import { useResponsive } from '@/ui/responsive';
import { ScreenBackground } from '@/ui/section';
import { colors, text } from '@/ui/theme';

export default function Dashboard() {
  const { family, session } = useApp();
  return family ? <WealthDashboard /> : <WithoutHousehold key={session?.user.id} />;
}

function WithoutHousehold() {
  const { session, householdKnown, error, createFamily } = useApp();
  const [draft, setDraft] = useState(() => newHousehold(accountName(session)));
  // After a failed load the page says so; it must not invite anybody to make a second household.
  if (error) return <WealthDashboard />;
  if (householdKnown) return <OnboardFamily draft={draft} onDraft={setDraft} onCreate={createFamily} />;
  return (
    <ScreenBackground style={styles.centred}>
      <ActivityIndicator size="large" color={colors.green} />
    </ScreenBackground>
  );
}

function WealthDashboard() {
  const t = useText();
  const { wide } = useResponsive();
  const { demo, members } = useApp();
  const spaces = useSpaceSheet('assets');
  const [chosen, setPerson] = useState(FILTER_ALL);
  const person = presentHolder(chosen, members);
  const { range, setRange, resetRange } = useChosenRange(12);
  const [filtering, setFiltering] = useState(false);
  const overview = useWealthOverview(person, range);

  useResetOnBlur(() => {
    setPerson(FILTER_ALL);
    resetRange();
  });

  const viewed =
    person === OWNER_SHARED ? t('dashboard.shared') : members.find(({ id }) => id === person)?.name;
  const Layout = wide ? WideDashboard : PhoneDashboard;
  return (
    <>
      <WealthPage
        title={t('space.wealth')}
        onTitlePress={demo ? undefined : spaces.open}
        titlePressLabel={t('space.switchA11y')}
        right={
          <>
            {NOTIF_SUPPORTED && <InboxButton />}
            <PersonFilterButton person={person} onPress={() => setFiltering(true)} />
            <ProfileAvatarButton />
          </>
        }
        skeleton={['chart', 'summary', 'list']}
      >
        {viewed && <Text style={text.muted}>{t('dashboard.viewing', { name: viewed })}</Text>}
        <Layout overview={overview} range={range} onRange={setRange} />
      </WealthPage>
      <PersonFilterSheet
        person={person}
        onChange={setPerson}
        visible={filtering}
        onClose={() => setFiltering(false)}
      />
      {spaces.sheet}
    </>
  );
}

const styles = StyleSheet.create({
  centred: { justifyContent: 'center' },
});
