import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import type { Family } from '@/core/records';
import { fixToday } from '@/core/today';

import { type HistoryEntry, TxnHistory } from './txn-history';

const entry = (id: string, date: string, amount: number, type: 'In' | 'Out' = 'In'): HistoryEntry => ({
  id,
  date,
  happened: false,
  amount,
  type,
  kind: 'Normal',
});

/** Thirteen months with one entry each, newest first. */
const year = Array.from({ length: 13 }, (_, n) =>
  entry(`${n}`, `${2025 - Math.floor(n / 12)}-${String(12 - (n % 12)).padStart(2, '0')}-05`, 10),
);

const show = (flows: readonly HistoryEntry[], hideBalances = false) => (
  <AppStandIn hideBalances={hideBalances}>
    <TxnHistory
      flows={flows}
      titleFor={({ id }) => `Entry ${id}`}
      subtitleFor={() => ''}
      onPress={() => {}}
    />
  </AppStandIn>
);

const texts = (pattern: RegExp) =>
  screen.getAllByText(pattern).map(({ props }) => String(props.children).replaceAll('\u00a0', ' '));

beforeAll(() => fixToday('2025-12-31'));
afterAll(() => fixToday());

it('shows half a year, then more on demand, and starts again with another list', async () => {
  await render(show(year));
  expect(screen.getAllByText(/^Entry/)).toHaveLength(6);
  await fireEvent.press(screen.getByText('Show 7 older transactions'));
  await fireEvent.press(await screen.findByText('Show 1 older transaction'));
  expect(screen.getAllByText(/^Entry/)).toHaveLength(13);
  expect(screen.queryByText(/older/)).toBeNull();
  for (const list of [year.slice(1), year]) {
    await screen.rerender(show(list));
    expect(screen.getAllByText(/^Entry/)).toHaveLength(6);
  }
});

it('draws a long history month by month, each as a whole', async () => {
  jest.useFakeTimers();
  const months = ['2025-12-05', '2025-11-05', '2025-10-05'];
  await render(
    show(months.flatMap((date) => Array.from({ length: 30 }, (_, n) => entry(date + n, date, 10)))),
  );
  expect(texts(/^\+\d+ ₫$/)).toEqual(['+300 ₫']);
  await waitFor(() => expect(texts(/^\+\d+ ₫$/)).toEqual(['+300 ₫', '+300 ₫', '+300 ₫']));
  expect(screen.getAllByText(/^Entry/)).toHaveLength(90);
  jest.useRealTimers();
});

it('heads each month with what came in less what went out', async () => {
  const flows = [
    entry('later', '2026-01-02', 5),
    entry('a', '2025-12-02', 30),
    entry('b', '2025-12-01', 50, 'Out'),
    entry('c', '2025-11-02', 7),
    entry('d', '2025-11-01', 7, 'Out'),
  ];
  await render(show(flows));
  expect(texts(/^[+−]?\d+ ₫$/)).toEqual(['+5 ₫', '−20 ₫', '0 ₫']);
  expect(texts(/^[+−] /)).toEqual(['+ 5 ₫', '+ 30 ₫', '− 50 ₫', '+ 7 ₫', '− 7 ₫']);
  expect(screen.getAllByText('Upcoming')).toHaveLength(1);

  await screen.rerender(show(flows, true));
  expect(screen.queryByText(/\d ₫/)).toBeNull();
  expect(screen.getAllByText('••••••••')).toHaveLength(3);
});

it('says which way a month of cents went', async () => {
  await render(
    <AppStandIn family={{ base_currency: 'USD' } as Family}>
      <TxnHistory
        flows={[entry('a', '2025-12-02', 0.4, 'Out')]}
        titleFor={() => ''}
        subtitleFor={() => ''}
        onPress={() => {}}
      />
    </AppStandIn>,
  );
  expect(texts(/^−\S/)).toEqual(['−$0.4']);
});
