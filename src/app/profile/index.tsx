/*
 * Lays out the profile hub: the profile card, health summary and tools on one side, the menus and
 * the ways out on the other. Screen width decides the header and the style of the menus, and a
 * demo gets its wall in place of the hub. Whether the date format sheet is open is kept in the
 * hub, because a menu opens it while it is drawn outside the columns.
 */
import { Stack, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { HealthSummaryCard } from '@/overview/health-summary-card';
import { BuildFooter } from '@/profile/build-footer';
import { DatePatternSheet } from '@/profile/date-pattern-sheet';
import { HubMenus } from '@/profile/hub-menus';
import { WideMenusContext } from '@/profile/menu';
import { ProfileCard } from '@/profile/profile-card';
import { SignOutButton } from '@/profile/sign-out-button';
import { headerAbove } from '@/shell/stack-header';
import { ToolsSection } from '@/tools/tools-section';
import { DemoWall } from '@/ui/demo';
import { useDetailColumns, useResponsive } from '@/ui/responsive';
import { DetailSplit } from '@/ui/split';
import { TextLink } from '@/ui/text-link';
import { colors, spacing, text } from '@/ui/theme';

/**
 * Used for measuring the columns and for drawing them; with two different values leftWidth would
 * not fit the real column.
 */
const COLUMN_GAP = 56;
const white = { backgroundColor: colors.white };

/**
 * The header options are set only for wide screens and the demo; otherwise the navigator's own
 * stay in force.
 */
export default function Profile() {
  const { demo } = useApp();
  const { wide } = useResponsive();
  return (
    <>
      {(wide || demo) && (
        <Stack.Screen options={{ headerStyle: white, contentStyle: white, ...headerAbove.full }} />
      )}
      {demo ? <DemoWall /> : <Hub />}
    </>
  );
}

function Hub() {
  const t = useText();
  // The health card shows with a household, and also while it is still unknown and no error has
  // come up. It goes once there is known to be none, or when loading failed before that was known.
  const { family, householdKnown, error } = useApp();
  const { wide } = useResponsive();
  const { twoCol, leftWidth } = useDetailColumns('summary', COLUMN_GAP);
  const [choosingDates, setChoosingDates] = useState(false);
  return (
    <>
      <WideMenusContext value={wide}>
        <DetailSplit
          gap={COLUMN_GAP}
          contentContainerStyle={styles.column}
          left={
            <>
              <ProfileCard />
              {(family || (!householdKnown && error === null)) && <HealthSummaryCard />}
              <ToolsSection gridWidth={twoCol ? leftWidth : undefined} />
            </>
          }
          right={
            <>
              <HubMenus onDateFormat={() => setChoosingDates(true)} />
              <WaysOut />
              <BuildFooter>
                <Text style={text.muted}>{t('settings.tagline')}</Text>
              </BuildFooter>
            </>
          }
        />
      </WideMenusContext>
      <DatePatternSheet visible={choosingDates} onClose={() => setChoosingDates(false)} />
    </>
  );
}

/**
 * Deleting only opens its own page here, where the losses are explained and confirmed first.
 */
function WaysOut() {
  const t = useText();
  const router = useRouter();
  return (
    <View style={styles.ways}>
      <SignOutButton title={t('settings.signOut')} />
      <TextLink
        danger
        title={t('settings.deleteAccount')}
        onPress={() => router.push('/profile/delete-account')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.lg },
  ways: { gap: spacing.md },
});
