/*
 * Puts the frame parts of a page together with fixed sample content: a demo bar, a header that
 * holds the scrolling body, round actions, settings rows, notices and cards. The page sits inside
 * four nested providers, so what the samples read from context comes from here and not from the
 * route around them. Most presses end in a handler that does nothing. Two paths do something: the
 * profile button asks the demo sign-in context to act, and the tab card reports the chosen key to
 * local state, which comes back as its active tab and its title.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { AppProvider } from '@/core/app-state';
import { CollapsingHeader } from '@/ui/collapsing-header';
import { ConfirmProvider } from '@/ui/confirm';
import { DemoAuthProvider, DemoBar, DemoWall, useDemoAuth } from '@/ui/demo';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { NewItemCard } from '@/ui/new-item-card';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { Section, TabCard } from '@/ui/section';
import { RowIcon, SettingsRow, SettingsSection } from '@/ui/settings';
import { CardGrid, Split } from '@/ui/split';
import { colors, radius, spacing, text } from '@/ui/theme';
import { ToastProvider } from '@/ui/toast';

/**
 * Shared handler for samples that need a press target but no effect. Passing it is not the same as
 * passing none: the Language row gets it, while the Version and E-mail rows leave `onPress` out,
 * so pressable and plain rows stand side by side.
 */
const nothing = () => {};

/**
 * A component of its own because a hook reads context from the providers above the component that
 * calls it. Chrome renders DemoAuthProvider itself, so the same call in Chrome's body would look
 * above that provider and miss it. Keep this button somewhere below the provider.
 */
function SignInButton() {
  const { askSignIn } = useDemoAuth();
  return (
    <GlassIconButton accessibilityLabel="Profile" onPress={askSignIn}>
      <Icon name="UserCircle" size={24} color={colors.forest} />
    </GlassIconButton>
  );
}

export default function Chrome() {
  // Holds the key of the active tab. The union matches the two keys in the `tabs` array further
  // down, so a new tab needs its key added here too. The title is derived from it on each render:
  // 'out' gives "What went out", 'in' gives "What came in".
  const [tab, setTab] = useState<'out' | 'in'>('out');
  // Everything on display must stay within the four providers, including the bar above the header.
  // The wall at the end stands in a box with a set height of 720, and `overflow: 'hidden'` cuts it
  // off at the box's edge, so that the rounded border stays visible around it instead of being
  // covered at the corners.
  return (
    <AppProvider>
      <ConfirmProvider>
        <ToastProvider>
          <DemoAuthProvider>
            <DemoBar />
            <CollapsingHeader
              title="Wealth"
              onTitlePress={nothing}
              titlePressLabel="Switch space"
              right={
                <>
                  <GlassIconButton accessibilityLabel="Notifications">
                    <Icon name="Bell" size={22} color={colors.forest} />
                  </GlassIconButton>
                  <SignInButton />
                </>
              }
              contentContainerStyle={{ paddingHorizontal: spacing.md, paddingBottom: 48, gap: spacing.lg }}
            >
              <RoundActions>
                <RoundAction
                  icon={<Icon name="Plus" color={colors.forest} />}
                  label="Add money"
                  onPress={nothing}
                />
                <RoundAction
                  icon={<Icon name="PencilSimple" color={colors.forest} />}
                  label="Edit"
                  onPress={nothing}
                />
                <RoundAction
                  icon={<Icon name="Trash" color={colors.white} />}
                  label="Delete"
                  onPress={nothing}
                  danger
                />
              </RoundActions>
              <Split
                left={
                  <SettingsSection title="Account" footer="Only your household sees what you put in.">
                    <SettingsRow
                      left={<RowIcon name="Globe" />}
                      title="Language"
                      sub="For all texts of the app"
                      trailing="English"
                      onPress={nothing}
                    />
                    <SettingsRow title="Sign out of every other device" onPress={nothing} disabled />
                    <SettingsRow title="Version" right={<Text style={text.muted}>1.0.0</Text>} />
                  </SettingsSection>
                }
                right={
                  <SettingsSection title="Personal details">
                    <SettingsRow stacked title="Name" value="Nguyễn Thị Minh Khai" onPress={nothing} />
                    <SettingsRow stacked title="Date of birth" onPress={nothing} />
                    <SettingsRow stacked title="E-mail" value="khai@example.com" sub="Confirmed" />
                  </SettingsSection>
                }
              />
              <CardGrid>
                <InfoBox>
                  <Text style={text.body}>Neutral: what is good to know.</Text>
                </InfoBox>
                <InfoBox tone="mint">
                  <Text style={text.body}>Mint: all is well.</Text>
                </InfoBox>
                <InfoBox tone="warning">
                  <Text style={[text.body, { color: colors.warning }]}>Warning: have a look.</Text>
                </InfoBox>
                <InfoBox tone="danger">
                  <Text style={[text.body, { color: colors.danger }]}>Danger: this cannot be undone.</Text>
                </InfoBox>
              </CardGrid>
              <NewItemCard
                onPress={nothing}
                icon={<Icon name="Coins" color={colors.forest} />}
                subtitle="Savings, gold, a house, …"
                a11y="Add an asset"
              />
              <Section title="Where the money is" right={<Text style={text.muted}>5 places</Text>}>
                <Text style={text.body}>The content of the section.</Text>
              </Section>
              <TabCard
                tabs={[
                  { key: 'out', label: 'Spending' },
                  { key: 'in', label: 'Income' },
                ]}
                active={tab}
                onChange={setTab}
                title={tab === 'out' ? 'What went out' : 'What came in'}
              >
                <Text style={text.body}>The content of the tab.</Text>
              </TabCard>
              <View
                style={{
                  height: 720,
                  overflow: 'hidden',
                  borderWidth: 1,
                  borderColor: colors.border,
                  borderRadius: radius.lg,
                }}
              >
                <DemoWall back />
              </View>
            </CollapsingHeader>
          </DemoAuthProvider>
        </ToastProvider>
      </ConfirmProvider>
    </AppProvider>
  );
}
