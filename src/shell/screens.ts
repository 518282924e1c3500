import type { Stack } from 'expo-router';
import type { ComponentProps } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';

import type { TextKey } from '@/i18n/text';
import { formColumn, pageColumn } from '@/ui/responsive';
import { colors, fontFamily } from '@/ui/theme';

import { headerAbove, stackHeader } from './stack-header';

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
  // Else newer iPhones leave a screen at any move to the right, as over a chart, and a form with all that was typed.
  fullScreenGestureEnabled: false,
  contentStyle: page,
  // On a tablet the column leaves room at its sides, where the screen beneath would show.
  unstable_nativeProps: { style: [StyleSheet.absoluteFill, full] },
  ...stackHeader,
};

const header: ScreenOptions = { headerShown: true };
const headerFull: ScreenOptions = { headerShown: true, contentStyle: full, ...headerAbove.full };
const headerForm: ScreenOptions = { headerShown: true, contentStyle: form, ...headerAbove.form };
const signInSheet: ScreenOptions = {
  presentation: 'modal',
  animation: 'slide_from_bottom',
  contentStyle: page,
};
const headerOnCloud: ScreenOptions = { headerShown: true, headerStyle: { backgroundColor: colors.cloud } };
const modalForm: ScreenOptions = { presentation: 'modal', contentStyle: form };
const modalPage: ScreenOptions = { presentation: 'modal', contentStyle: page };

/** Each has a title from its first moment on; what shows a record takes that one's name later. */
const titled = (options: ScreenOptions, titles: Record<string, TextKey>): ScreenEntry[] =>
  Object.entries(titles).map(([name, title]) => ({ name, title, options }));

/** Every screen of the stack with its presentation; the first is where the app starts. */
export const SCREENS: readonly ScreenEntry[] = [
  { name: 'index' },
  { name: '(auth)/waiting', options: { contentStyle: full } },
  ...titled(signInSheet, {
    '(auth)/login': 'auth.loginTitle',
    '(auth)/register': 'auth.registerTitle',
    '(auth)/forgot': 'forgotPw.title',
  }),
  ...titled(
    { contentStyle: full, gestureEnabled: false },
    { '(tabs)': 'space.wealth', '(flow)': 'space.expense' },
  ),
  { name: 'consent', title: 'consent.title', options: { gestureEnabled: false } },
  { name: 'flow/account', title: 'flow.tabs.account', options: headerOnCloud, onCloud: true },
  ...titled(header, {
    'flow/wallets': 'flow.account.wallets',
    'flow/categories': 'flow.account.categories',
    'flow/breakdown': 'flow.overview.byCategory',
    'flow/insights': 'flow.report.title',
    'flow/guide': 'flow.guide.title',
    'flow/txn/[id]': 'txn.detailTitle',
    'flow/tags': 'flow.tags.label',
    'flow/subscription/[id]': 'flow.subs.detailTitle',
    'flow/budget/[id]': 'flow.budget.detailTitle',
    'flow/recurring': 'flow.recurring.detailTitle',
    'flow/import': 'flow.import.title',
    'flow/quick': 'tabs.addTransaction',
    'flow/ai-entry': 'ai.entryTitle',
    members: 'settings.members',
    feedback: 'feedback.title',
    notifications: 'inbox.title',
    reports: 'settings.monthlyReport',
    'health/ranks': 'ranks.screenTitle',
    'health/guide': 'health.guide.title',
    transfers: 'settings.transfers',
    'tools/debt-payoff-guide': 'tools.debtPayoff.guide.title',
    'tools/early-payoff-guide': 'tools.earlyPayoff.guide.title',
    'tools/rent-vs-buy-guide': 'tools.rentVsBuy.guide.title',
    'tools/loan-guide': 'tools.loan.guide.title',
    'tools/compound-guide': 'tools.compound.guide.title',
    'tools/market': 'tools.market.title',
    'tools/market-history': 'tools.market.historyTitle',
    'goal/retirement-guide': 'goals.rt.guide.title',
    'goal/retirement-risk-guide': 'goals.rt.riskGuide.title',
    'debt-report-guide': 'debtReport.guide.title',
    'asset/ai-bulk': 'ai.assetsTitle',
  }),
  ...titled(headerFull, {
    'close-month': 'settings.closeMonth',
    'debt-report': 'debtReport.title',
    'report/[id]': 'settings.monthlyReport',
    health: 'health.title',
    'tools/debt-payoff': 'tools.debtPayoff.title',
    'tools/early-payoff': 'tools.earlyPayoff.title',
    'tools/loan': 'tools.loan.title',
    'tools/rent-vs-buy': 'tools.rentVsBuy.title',
    'tools/compound': 'tools.compound.title',
    'goal/new': 'goals.createTitle',
    'asset/[id]': 'tabs.assets',
    'category/[cat]': 'tabs.assets',
    'liability/[id]': 'liabilityDetail.title',
  }),
  { name: 'goal/[id]', title: 'goals.title', options: { contentStyle: full } },
  ...titled(headerForm, {
    'goal/edit': 'goals.editTitle',
    'goal/allocate': 'goals.funding',
    'txn/[id]': 'txn.detailTitle',
    'debt-payment/[id]': 'liabilityDetail.payDetailTitle',
  }),
  ...titled(modalForm, {
    'asset/new': 'assetForm.newTitle',
    'asset/edit': 'assetForm.editTitle',
    'asset/merge': 'mergeAssets.title',
    'txn/edit': 'txn.editTitle',
    'asset/revalue': 'revalue.title',
    'liability/new': 'liabilityForm.newTitle',
    'liability/edit': 'liabilityForm.editTitle',
    'debt-payment/edit': 'liabilityDetail.editPayTitle',
  }).map((entry) => ({ ...entry, insetContent: true })),
  { name: 'member/[id]', title: 'members.member', options: modalPage, insetContent: true },
  { name: 'profile/index', title: 'settings.title', options: headerOnCloud, onCloud: true },
  ...titled(header, {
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
