import { act, fireEvent, screen, userEvent, waitFor, within } from '@testing-library/react-native';

import CloseMonth from '@/app/close-month';
import { addDays } from '@/core/calendar';
import { asset, debt } from '@/core/jest-rows';
import { type Outcome, succeeded } from '@/core/outcome';
import type { Family, Snapshot } from '@/core/records';
import { fixToday, today } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

import { closeMonth } from './closing-requests';
import type { KnownValue } from './past-figures';

jest.mock('./closing-requests', () => ({
  closeMonth: jest.fn(async () => ({ data: 'closing', error: null })),
  fetchPastRecords: async () => ({ data: { known: mockKnown, entries: [] }, error: null }),
}));
jest.mock('@/ui/date-picker', () => ({
  useDatePicker: (_start: Date, pick: (date: string) => void) => ({ open: () => pick('2025-02-28') }),
}));
jest.mock('@/ui/system-back', () => jest.requireActual('@/ui/system-back.web'));
Object.assign(globalThis, { history: { state: null } }); // Of the browser that this takes part in.
/** What former closings said. */
const mockKnown: KnownValue[] = [];

const owner = {
  family: { id: 'home', base_currency: 'USD' } as Family,
  myRole: 'owner',
  canManage: true,
  canWrite: true,
} as const;
const fund = asset('fund', 5, { category: 'MutualFund' });
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('books with nothing in them are not closed, and the first closing says what it keeps out', async () => {
  fixToday('2025-03-20');
  const { change } = await openTestScreen(<CloseMonth />, { app: { ...owner, assets: [] } });
  expect(screen.queryByRole('button', { name: t('closeMonth.close') })).toBeNull();
  expect(screen.getByRole('button', { name: t('health.addFirstAsset') })).toBeOnTheScreen();
  await change({ ...owner, assets: [fund] });
  expect(screen.getByText(t('closeMonth.firstNote'))).toBeOnTheScreen();
  await change({ ...owner, assets: [fund], snapshots: [{ as_of: '2025-01-31' } as Snapshot] });
  expect(screen.queryByText(t('closeMonth.firstNote'))).toBeNull();
  fixToday();
});

test('who owns nothing but debts is offered the end of last month, too', async () => {
  fixToday('2025-04-02');
  const loan = debt('loan', 900, { created_at: '2025-03-01T12:00:00Z' });
  await openTestScreen(<CloseMonth />, { app: { ...owner, assets: [], liabilities: [loan] } });
  await press(t('closeMonth.close'));
  await waitFor(() => expect(closeMonth).toHaveBeenCalledWith('home', '2025-03-31', [], []));
  fixToday();
});

test('closing a month long past sends no values, also of an asset that came while the page was open', async () => {
  const { change } = await openTestScreen(<CloseMonth />, {
    app: { ...owner, assets: [fund] },
    params: { periodEnd: '2025-01-31' },
  });
  await change({ ...owner, assets: [fund, asset('gold', 900)] });
  await press(t('closeMonth.close'));
  await waitFor(() => expect(closeMonth).toHaveBeenCalledWith('home', '2025-01-31', [], []));
});

test('closing a date anew puts right what its former closing got wrong, also of what was sold since', async () => {
  const said = { as_of: '2025-01-31', principal: 5 };
  mockKnown.push({ ...said, asset_id: 'fund', value: 50 }, { ...said, asset_id: 'car', value: 700 });
  await openTestScreen(<CloseMonth />, {
    app: { ...owner, assets: [fund, asset('gold', 900), asset('car', 0, { status: 'Closed' })] },
    params: { periodEnd: '2025-01-31' },
  });
  const value = await screen.findByDisplayValue('50');
  await fireEvent.changeText(value, '');
  await fireEvent.changeText(screen.getByDisplayValue('700'), '70');
  jest.mocked(closeMonth).mockClear();
  await press(t('closeMonth.close'));
  await fireEvent.changeText(value, '5');
  expect(closeMonth).not.toHaveBeenCalled();
  await press(t('closeMonth.close'));
  const corrected = [
    { asset_id: 'fund', value: 5 },
    { asset_id: 'car', value: 70 },
  ];
  await waitFor(() => expect(closeMonth).toHaveBeenLastCalledWith('home', '2025-01-31', [], corrected));
});

test('who has put today’s value right already corrects that of the day, unless they type today’s anew', async () => {
  const periodEnd = addDays(today(), -1);
  mockKnown.push({ as_of: periodEnd, asset_id: 'fund', principal: 5, value: 50 });
  await openTestScreen(<CloseMonth />, { app: { ...owner, assets: [fund] }, params: { periodEnd } });
  await fireEvent.changeText(await screen.findByDisplayValue('50'), '7');
  await press(t('closeMonth.close'));
  const corrected = [{ asset_id: 'fund', value: 7 }];
  await waitFor(() => expect(closeMonth).toHaveBeenLastCalledWith('home', periodEnd, [], corrected));
  await fireEvent.changeText(screen.getByDisplayValue('5'), '6');
  await press(t('closeMonth.close'));
  const sent = [{ asset_id: 'fund', value: 6 }];
  await waitFor(() => expect(closeMonth).toHaveBeenLastCalledWith('home', periodEnd, sent, []));
});

test('a new balance is money that was put in, unless it is interest, and what is worth nothing any more was sold', async () => {
  fixToday('2025-03-31');
  const book = asset('book', 100, { category: 'Savings', start_date: '2024-03-31' });
  const things = [asset('gold', 50, { category: 'Gold' }), asset('car', 400, { category: 'Business' })];
  const assets = [asset('bank', 10), book, ...things, asset('land', 0, { category: 'RealEstate' })];
  await openTestScreen(<CloseMonth />, { app: { ...owner, assets }, params: { periodEnd: '2025-03-31' } });
  expect(screen.queryByText(t('revalue.difference'))).toBeNull();
  for (const [held, now] of Object.entries({ 0: '500', 10: '22', 100: '106', 50: '90', 400: '0' }))
    await fireEvent.changeText(screen.getByDisplayValue(held), now);
  const sent = (...moved: string[]) =>
    Object.entries({ bank: 22, book: 106, gold: 90, car: 0, land: 500 }).map(([asset_id, value]) => ({
      asset_id,
      value,
      ...(moved.includes(asset_id) && { moved: true }),
    }));
  await press(t('closeMonth.close'));
  await waitFor(() =>
    expect(closeMonth).toHaveBeenLastCalledWith('home', '2025-03-31', sent('bank', 'car', 'land'), []),
  );
  // Its first value is no question.
  expect(screen.queryByLabelText(`${t('revalue.difference')} land`)).toBeNull();
  const of = (name: string) => within(screen.getByLabelText(`${t('revalue.difference')} ${name}`));
  await fireEvent.press(of('bank').getByText(t('revalue.interest')));
  await fireEvent.press(of('book').getByText(t('revalue.moved')));
  await fireEvent.press(of('car').getByText(t('holdings.pnl')));
  await press(t('closeMonth.close'));
  await waitFor(() =>
    expect(closeMonth).toHaveBeenLastCalledWith('home', '2025-03-31', sent('book', 'land'), []),
  );
  fixToday();
});

test('what was put right of one date is not sent for another', async () => {
  const said = { asset_id: 'fund', principal: 5 };
  mockKnown.push({ ...said, as_of: '2025-01-31', value: 50 }, { ...said, as_of: '2025-02-28', value: 60 });
  const params = { periodEnd: '2025-01-31' };
  await openTestScreen(<CloseMonth />, { app: { ...owner, assets: [fund] }, params });
  await fireEvent.changeText(await screen.findByDisplayValue('50'), '5');
  await press('31 Jan 2025');
  expect(await screen.findByDisplayValue('60')).toBeOnTheScreen();
  await press(t('closeMonth.close'));
  await waitFor(() => expect(closeMonth).toHaveBeenLastCalledWith('home', '2025-02-28', [], []));
});

test('a value that somebody typed as it was is sent, and stands still while the month is being closed with it', async () => {
  const { promise, resolve } = Promise.withResolvers<Outcome<string>>();
  jest.mocked(closeMonth).mockReturnValueOnce(promise);
  const periodEnd = addDays(today(), -1);
  await openTestScreen(<CloseMonth />, { app: { ...owner, assets: [fund] }, params: { periodEnd } });
  const value = screen.getByDisplayValue('5');
  for (const typed of ['', '5']) await fireEvent.changeText(value, typed);
  await press(t('closeMonth.close'));
  const sent = [{ asset_id: 'fund', value: 5 }];
  await waitFor(() => expect(closeMonth).toHaveBeenLastCalledWith('home', periodEnd, sent, []));
  await userEvent.type(screen.getByDisplayValue('5'), '0');
  expect(screen.getByDisplayValue('5')).toBeTruthy();
  await act(async () => resolve(succeeded('1')));
});

test('whoever closes the tab of a browser is asked while values are typed, and not once the month is closed', async () => {
  await openTestScreen(<CloseMonth />, { app: { ...owner, assets: [fund] } });
  await fireEvent.changeText(screen.getByDisplayValue('5'), '7');
  expect(window.onbeforeunload).toBeTruthy();
  await press(t('closeMonth.close'));
  expect(await screen.findByText(t('closeMonth.doneTitle'))).toBeOnTheScreen();
  expect(window.onbeforeunload).toBeNull();
});
