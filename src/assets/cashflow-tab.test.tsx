import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import CashflowScreen from '@/app/(tabs)/cashflow';
import { asset } from '@/core/jest-rows';
import { succeeded } from '@/core/outcome';
import type { Family } from '@/core/records';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import type { DatePair } from '@/ui/date-range-sheet';

import { fetchCashflows } from './cashflow-requests';

jest.mock('./cashflow-requests', () => ({ fetchCashflows: jest.fn() }));
let mockChoose: (range: DatePair) => void;
jest.mock('@/ui/date-range-sheet', () => ({
  DateRangeSheet: ({ onApply }: { onApply: typeof mockChoose }) => {
    mockChoose = onApply;
    return null;
  },
}));

test('an earlier year is not said to be empty before it has been read, nor after that failed', async () => {
  const family = { id: 'home', base_currency: 'USD' } as Family;
  const nothing = succeeded({ rows: [], truncated: false });
  jest.mocked(fetchCashflows).mockResolvedValue(nothing);
  await openTestScreen(<CashflowScreen />, { app: { family, assets: [asset('fund', 5)] } });
  const empty = () => screen.queryByRole('alert', { name: t('txn.emptyInRange') }); // Heard as well.
  await waitFor(() => expect(empty()).toBeVisible());

  const answer = Promise.withResolvers<Awaited<ReturnType<typeof fetchCashflows>>>();
  jest.mocked(fetchCashflows).mockReturnValue(answer.promise);
  await waitFor(() => mockChoose({ from: '2020-01-01', to: '2020-12-31' }));
  await waitFor(() => expect(fetchCashflows).toHaveBeenCalledTimes(2));
  expect(empty()).toBeNull();
  answer.resolve({ data: null, error: { message: 'lost' } });
  const retry = await screen.findByRole('button', { name: t('common.retry') });
  expect(empty()).toBeNull();

  jest.mocked(fetchCashflows).mockResolvedValue(nothing);
  await fireEvent.press(retry);
  await waitFor(() => expect(empty()).toBeVisible());
});
