import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import { succeeded } from '@/core/outcome';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { category, subscription, txn } from '@/spending/jest-rows';
import * as requests from '@/spending/planning-requests';
import { subscriptionSummary } from '@/spending/subscription-costs';
import { WINDOW_END } from '@/spending/txn-window';

import { useNextDue } from './due-text';
import { SubscriptionInsights } from './subscription-insights';
import { SubscriptionSheet } from './subscription-sheet';

jest.mock('@/reminders/flow-reminders', () => ({ refreshFlowReminders: () => {} }));

const TODAY = '2025-03-10';
beforeAll(() => fixToday(TODAY));
afterAll(() => fixToday());

const films = subscription('Films', 9, '2025-03-12');
const categories = [category('bills', { default_key: 'bills' }), category('Power', { parent_id: 'bills' })];
const txnWindow = {
  from: '2024-01-01',
  readFrom: '2024-01-01',
  to: WINDOW_END,
  rows: [txn(TODAY, 9, { note: 'Films' }), txn(TODAY, 7, { category_id: 'Power' })],
  truncated: false,
  error: null,
};

test('what is due soon and paid already is not announced', async () => {
  const subscriptions = [films, ...['Music', 'Power'].map((name) => subscription(name, 9, '2025-03-12'))];
  const Insights = () => (
    <SubscriptionInsights
      subscriptions={subscriptions}
      summary={subscriptionSummary(subscriptions, [], TODAY)}
      changes={[]}
      today={TODAY}
      nextDue={useNextDue()}
    />
  );
  await openTestScreen(<Insights />, { ledger: { categories, txnWindow } });
  await fireEvent.press(screen.getByRole('button'));
  expect(screen.getAllByText(/^Due soon: /)).toHaveLength(1);
  expect(screen.getByText(/^Due soon: Music/)).toBeOnTheScreen();
});

test('another cycle begins with the payment after the one that has been made', async () => {
  const stored = { id: films.id, subscription: films, prices: [] };
  jest.spyOn(requests, 'fetchSubscription').mockResolvedValue(succeeded(stored));
  const save = jest.spyOn(requests, 'saveSubscription').mockResolvedValue(succeeded());
  const sheet = (
    <SubscriptionSheet visible subscription={films} onClose={() => {}} onSaved={async () => {}} />
  );
  await openTestScreen(sheet, { ledger: { txnWindow } });
  await fireEvent.press(screen.getByText(t('flow.subs.cycle.yearly')));
  await fireEvent.press(screen.getByText(t('common.save')));
  await waitFor(() => expect(save).toHaveBeenCalledWith(expect.objectContaining({ nextDue: '2025-04-12' })));
});
