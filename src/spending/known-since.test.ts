import { addDays } from '@/core/calendar';

import { txn, wallet } from './jest-rows';
import { knownSince, ownSince } from './known-since';
import type { Txn } from './records';

test('the books begin with their oldest wallet, or with an imported entry from before', () => {
  const wallets = [wallet('cash', { created_at: '2025-03-09T10:00:00Z' }), wallet('bank')];
  const entries = [txn('2025-04-01', 1), txn('2025-03-05', 1, { wallet_id: 'of somebody else' })];
  const since = (from: string, ...more: Txn[]) =>
    knownSince(wallets.slice(0, 1), { from, rows: [...entries, ...more] });
  expect(since('2023-01-01')).toBe('2025-03-09');
  expect(since('2023-01-01', txn('2025-03-04', 1))).toBe('2025-03-04');
  // The rent of last month, typed on the first day, tells of no other spending.
  expect(since('2023-01-01', txn('2025-02-01', 1))).toBe('2025-03-09');
  // Nobody has read yet what lies before.
  expect(since('2025-03-01', txn('2025-03-04', 1))).toBe('2025-03-01');
  expect(knownSince(wallets, { from: '2023-01-01', rows: entries })).toBe('');
  // Nor has anybody where there is more than the app reads.
  const cut = { from: '2023-01-01', rows: [txn('2025-03-05', 1), txn('2025-03-01', 1)], truncated: true };
  expect(knownSince(wallets.slice(0, 1), cut)).toBe('2023-01-01');
});

test('an older wallet that a partner shares does not make somebody begin earlier, unless they spent from it', () => {
  const own = wallet('cash', { created_at: '2025-03-09T10:00:00Z' });
  const shared = wallet('shared', { owner_id: 'partner', created_at: '2024-01-01T10:00:00Z' });
  const theirs = txn('2025-03-04', 1, { wallet_id: 'shared', owner_id: 'partner' });
  const elsewhere = txn('2025-03-04', 1, { wallet_id: 'not in view' });
  const mine = txn('2025-03-05', 1, { wallet_id: 'shared' });
  const from = '2023-01-01';
  const since = [[], [mine]].map((rows) =>
    ownSince([shared, own], { from, rows: [...rows, theirs, elsewhere] }, 'me'),
  );
  expect(since).toEqual(['2025-03-09', '2025-03-05']);
  expect(ownSince([shared], { from, rows: [theirs] }, 'me')).toBe('2024-01-01');
});

test.each([
  ['a rent and a salary that were remembered', ['2025-03-01', '2025-03-02'], '2025-03-18'],
  ['the rent, but the days just before', ['2025-03-01', '2025-03-13', '2025-03-15'], '2025-03-13'],
  ['one entry a week', ['2025-03-01', '2025-03-06', '2025-03-12'], '2025-03-01'],
  ['ten days of a file', Array.from({ length: 10 }, (_, day) => addDays('2025-01-05', day)), '2025-01-05'],
])('own books begin before their wallet with %s', (_, days, since) => {
  const own = wallet('cash', { created_at: '2025-03-18T10:00:00Z' });
  const rows = days.map((day) => txn(day, 1));
  expect(ownSince([own], { from: '2023-01-01', rows }, 'me')).toBe(since);
});
