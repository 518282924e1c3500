import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import CashflowScreen from '@/app/(tabs)/cashflow';
import { asset, debt } from '@/core/jest-rows';
import { succeeded } from '@/core/outcome';
import type { Cashflow, Family } from '@/core/records';
import { today } from '@/core/today';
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

test('instalments that left one account are told apart by their loans', async () => {
  const family = { id: 'home', base_currency: 'USD' } as Family;
  const paid = (liability_id: string, note: string | null) =>
    ({
      id: liability_id,
      asset_id: 'bank',
      type: 'Out',
      kind: 'DebtPayment',
      amount: 5,
      date: today(),
      note,
      liability_id,
    }) as Cashflow;
  const rows = [paid('flat', null), paid('car', 'May')];
  jest.mocked(fetchCashflows).mockResolvedValue(succeeded({ rows, truncated: false }));
  const app = { family, assets: [asset('bank', 90)], liabilities: [debt('flat', 70), debt('car', 20)] };
  await openTestScreen(<CashflowScreen />, { app });
  expect(await screen.findByText('flat')).toBeVisible();
  expect(screen.getByText(/^May.+car$/)).toBeVisible();
});
