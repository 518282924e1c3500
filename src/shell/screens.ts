import type { Stack } from 'expo-router';
import type { ComponentProps } from 'react';
import type { ViewStyle } from 'react-native';

import type { TextKey } from '@/i18n/text';
import { formColumn, pageColumn } from '@/ui/responsive';
import { colors, fontFamily } from '@/ui/theme';

import { stackHeader } from './stack-header';

export type ScreenOptions = Exclude<
  NonNullable<ComponentProps<typeof Stack.Screen>['options']>,
  (...input: never[]) => unknown
>;

export type ScreenEntry = {
  name: string;
  title?: TextKey;
  options?: ScreenOptions;
  /** Content clear of the device's edges. */
  insetContent?: boolean;
  /** The page column on a grey ground that fills the window. */
  onCloud?: boolean;
};

const page: ViewStyle = { backgroundColor: colors.white, ...pageColumn };
const form: ViewStyle = { backgroundColor: colors.white, ...formColumn };
const full: ViewStyle = { backgroundColor: colors.white };

export const STACK_DEFAULTS: ScreenOptions = {
  headerShown: false,
  headerBackButtonDisplayMode: 'minimal',
  headerBackTitle: '',
  headerShadowVisible: false,
  headerStyle: { backgroundColor: colors.white },
  headerTintColor: colors.ink,
  headerTitleStyle: { fontFamily: fontFamily.semibold, fontWeight: '600', color: colors.ink },
  contentStyle: page,
  ...stackHeader,
};

const header: ScreenOptions = { headerShown: true };
const headerFull: ScreenOptions = { headerShown: true, contentStyle: full };
const headerForm: ScreenOptions = { headerShown: true, contentStyle: form };
const signInSheet: ScreenOptions = {
  presentation: 'modal',
  animation: 'slide_from_bottom',
  contentStyle: page,
};
const headerOnCloud: ScreenOptions = { headerShown: true, headerStyle: { backgroundColor: colors.cloud } };
const modalForm: ScreenOptions = { presentation: 'modal', contentStyle: form };
const modalPage: ScreenOptions = { presentation: 'modal', contentStyle: page };

const entries = (options: ScreenOptions | undefined, ...names: string[]): ScreenEntry[] =>
  names.map((name) => ({ name, options }));

const titled = (titles: Record<string, TextKey>): ScreenEntry[] =>
  Object.entries(titles).map(([name, title]) => ({ name, title, options: header }));

/** Every screen of the stack with its presentation; the first is where the app starts. */
export const SCREENS: readonly ScreenEntry[] = [
  { name: 'index' },
  ...entries({ contentStyle: full }, '(auth)/waiting'),
  ...entries(signInSheet, '(auth)/login', '(auth)/register', '(auth)/forgot'),
  { name: '(tabs)', title: 'space.wealth', options: { contentStyle: full, gestureEnabled: false } },
  { name: '(flow)', title: 'space.expense', options: { contentStyle: full, gestureEnabled: false } },
  ...entries({ gestureEnabled: false }, 'consent'),
  { name: 'flow/account', options: headerOnCloud, onCloud: true },
  ...entries(
    header,
    ...['flow/wallets', 'flow/categories', 'flow/breakdown', 'flow/insights', 'flow/guide', 'flow/txn/[id]'],
    ...[
      'flow/tags',
      'flow/subscription/[id]',
      'flow/budget/[id]',
      'flow/recurring',
      'flow/import',
      'flow/quick',
    ],
    ...['flow/ai-entry', 'members', 'feedback', 'notifications', 'reports', 'health/ranks', 'health/guide'],
    ...['transfers', 'tools/debt-payoff-guide', 'tools/early-payoff-guide', 'tools/rent-vs-buy-guide'],
    ...['tools/loan-guide', 'tools/compound-guide', 'tools/market', 'tools/market-history'],
    ...['goal/retirement-guide', 'goal/retirement-risk-guide', 'debt-report-guide', 'asset/ai-bulk'],
  ),
  ...entries(
    headerFull,
    ...['close-month', 'debt-report', 'report/[id]', 'health', 'tools/debt-payoff', 'tools/early-payoff'],
    ...['tools/loan', 'tools/rent-vs-buy', 'tools/compound', 'goal/new', 'asset/[id]', 'category/[cat]'],
    'liability/[id]',
  ),
  ...entries({ contentStyle: full }, 'goal/[id]'),
  ...entries(headerForm, 'goal/edit', 'goal/allocate', 'txn/[id]', 'debt-payment/[id]'),
  ...entries(
    modalForm,
    ...['asset/new', 'asset/edit', 'asset/merge', 'txn/edit', 'asset/revalue', 'liability/new'],
    ...['liability/edit', 'debt-payment/edit'],
  ).map((entry) => ({ ...entry, insetContent: true })),
  { name: 'member/[id]', options: modalPage, insetContent: true },
  { name: 'profile/index', title: 'settings.title', options: headerOnCloud, onCloud: true },
  ...titled({
    'profile/personal': 'settings.personalInfo',
    'profile/family': 'settings.familyInfo',
    'profile/security': 'settings.security',
    'profile/biometric': 'security.lockTitle',
    'profile/password': 'settings.changePassword',
    'profile/notifications': 'settings.notifications',
    'profile/currency': 'settings.baseCurrency',
    'profile/language': 'settings.language',
    'profile/export': 'settings.exportData',
    'profile/activity': 'activityLog.title',
    'profile/privacy': 'settings.privacy',
    'profile/privacy-policy': 'settings.privacyPolicy',
    'profile/terms': 'settings.terms',
    'profile/consent': 'settings.consent',
    'profile/delete-account': 'deleteAccount.title',
    'family/transfer-owner': 'transferOwner.title',
    'family/invite': 'invite.title',
    'family/invites': 'invites.title',
    'join/[token]': 'join.title',
  }),
];
