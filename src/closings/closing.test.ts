import { addDays } from '@/core/calendar';
import { closingsToReopen } from '@/core/final-closings';
import { asset } from '@/core/jest-rows';

import { closingPrompt, dayToClose, periodMonthLabel } from './closing-prompt';
import {
  blankValueIds,
  closeMode,
  isFinalClose,
  isLockedReclose,
  storedValueFromToday,
} from './closing-rules';
import { backDatedAssets, closedAssetsAtDate, type PastEntry } from './past-figures';

const promptOn = (today: string, closedPeriods: string[] = [], reminded: string[] = []) =>
  closingPrompt({ today, closedPeriods, reminded })?.key ?? null;

test.each([
  ['2024-01-31', '2024-01-31:lastDay'],
  ['2024-02-03', '2024-01-31:grace'],
  ['2024-02-04', null],
  ['2024-02-28', null],
  ['2024-02-29', '2024-02-29:lastDay'],
  ['2023-02-28', '2023-02-28:lastDay'],
  ['2025-01-01', '2024-12-31:grace'],
  ['2024-1-31', null],
])('on %s the app asks for %s', (today, key) => {
  expect(promptOn(today)).toBe(key);
});

test('a month that was closed in its last week, or asked for in the same days, is left alone', () => {
  const asked = (closing: string, today = '2024-01-31') => promptOn(today, [closing]) !== null;
  expect(['2024-01-24', '2024-01-25', '2024-01-31', '2024-02-01'].map((day) => asked(day))).toEqual([
    true,
    false,
    false,
    true,
  ]);
  expect([asked('2024-04-23', '2024-04-30'), asked('2024-04-24', '2024-04-30')]).toEqual([true, false]);
  expect(promptOn('2024-01-31', [], ['2024-01-31:lastDay'])).toBeNull();
  expect(promptOn('2024-02-01', [], ['2024-01-31:lastDay'])).toBe('2024-01-31:grace');
  expect(periodMonthLabel('2024-01-31')).toEqual({ month: 1, year: 2024 });
});

test.each([
  ['2025-01-02', [], '2024-12-31'],
  ['2025-01-02', ['2024-12-31'], '2025-01-02'],
  ['2025-01-05', [], '2024-12-31'],
  ['2025-04-06', ['2025-02-28'], '2025-03-31'],
  ['2025-04-08', ['2025-02-28'], '2025-04-08'],
  ['2025-04-30', ['2025-02-28'], '2025-04-30'],
])('who closes on %s after %j without naming a day closes %s', (today, closed, date) => {
  expect(dayToClose(today, closed, [asset('gold', 5, { created_at: '2024-05-01T00:00:00Z' })])).toBe(date);
  expect(dayToClose(today, closed, [asset('new', 5, { created_at: `${today}T00:00:00Z` })])).toBe(today);
});

test.each([
  ['2024-03-31', 'recent'],
  ['2024-03-30', 'past'],
  ['2024-04-07', 'today'],
  ['2024-04-09', 'today'],
  ['2024-4-1', 'today'],
])('closing %s on 7 April 2024 works as "%s"', (date, mode) => {
  expect(closeMode(date, '2024-04-07')).toBe(mode);
});

test.each([
  ['2023-12-31', '2024-01-03', ['2023-12-31'], false],
  ['2023-12-31', '2024-01-04', ['2023-12-31'], true],
  ['2023-12-31', '2024-01-02', [], false],
  ['2023-06-30', '2024-01-02', ['2023-05-31'], false],
  ['2024-01-31', '2024-03-01', ['2024-01-31'], false],
])('closing %s again on %s, closed: %j', (date, today, closed, locked) => {
  expect(isLockedReclose(date, today, closed)).toBe(locked);
});

test('a closing is final from the fourth day of the next year on', () => {
  const finalOn = (today: string) => isFinalClose('2023-12-31', today);
  expect(['2023-12-31', '2024-01-03', '2024-01-04'].map(finalOn)).toEqual([false, false, true]);
});

test('a closed date can be opened again only where every closing since can', () => {
  const closings = ['2023-12-31', '2024-01-31', '2024-02-29'].map((as_of) => ({ as_of }));
  const toReopen = (date: string) => closingsToReopen(date, closings, '2024-03-05');
  expect([toReopen('2023-11-05'), toReopen('2024-01-31'), toReopen('2024-02-01')]).toEqual([null, 2, 1]);
});

test('a typed value is stored with the entries still to come; a typed 0 is a value', () => {
  expect([storedValueFromToday(1000, -200), storedValueFromToday(0.3, -0.1)]).toEqual([800, 0.2]);
  expect(blankValueIds(['a', 'b', 'c'], { a: ' ', b: '0' })).toEqual(['a', 'c']);
});

test('the figures of any earlier day are those that the books showed on it', () => {
  const entries = Array.from({ length: 60 }, (_, index): PastEntry => {
    const amount = index < 2 ? 500 : 0.1 + ((index * 37) % 50);
    const type = index % 3 === 2 ? 'Out' : 'In';
    const asset_id = index % 2 === 0 ? 'a' : 'b';
    const cost_basis_delta = type === 'In' ? amount : -Math.round(amount * 70) / 100;
    const date = addDays('2024-01-01', index);
    return { asset_id, type, amount, cost_basis_delta, date, is_opening: false };
  });
  // Forwards from nothing, in whole cents.
  const booksOn = (date: string, id: string) => {
    let [value, principal] = [0, 0];
    for (const entry of entries) {
      if (entry.asset_id !== id || entry.date > date) continue;
      value += Math.round(entry.amount * 100) * (entry.type === 'In' ? 1 : -1);
      principal += Math.round((entry.cost_basis_delta ?? 0) * 100);
    }
    return [value / 100, principal / 100];
  };
  const now = ['a', 'b'].map((id) => {
    const [value = 0, principal = 0] = booksOn('2024-12-31', id);
    return asset(id, value, { principal });
  });
  for (const { date } of entries) {
    const past = backDatedAssets(now, date, '2024-12-31', { known: [], entries });
    for (const { id, current_value, principal } of past)
      expect([date, current_value, principal]).toEqual([date, ...booksOn(date, id)]);
  }
});

test('an asset sold since still counts on the day it held something', () => {
  const sold = { status: 'Closed' } as const;
  const assets = [
    asset('a', 0, sold),
    asset('late', 0, { ...sold, start_date: '2024-02-01' }),
    asset('cent', 0.005, sold),
    asset('open', 5),
  ];
  const out = (asset_id: string, amount: number): PastEntry => ({
    asset_id,
    type: 'Out',
    amount,
    cost_basis_delta: -amount,
    date: '2024-02-05',
    is_opening: false,
  });
  const entries = [out('a', 70), out('late', 70), out('open', 70)];
  const held = closedAssetsAtDate(assets, '2024-01-31', '2024-03-01', { known: [], entries });
  expect(held.map(({ id }) => id)).toEqual(['a']);
});
