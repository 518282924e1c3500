import type { Txn } from './records';
import { sliceTxns, txnWindowFor, windowTruncatedFor } from './txn-window';

test.each([
  ['a recent day', '2025-03-01', null, '2022-12-31'],
  ['an older one', '2020-05-01', null, '2020-05-01'],
  ['one that was read before', '2025-03-01', '2019-01-01', '2019-01-01'],
])('%s is covered by a window that never shrinks', (_case, from, held, start) => {
  const to = '9999-12-31';
  const previous = held === null ? null : { from: held, to };
  expect(txnWindowFor(from, previous, '2025-03-10')).toEqual({ from: start, to });
});

const rows = ['2025-03-12', '2025-03-10', '2025-03-10', '2025-03-02', '2025-02-28'].map(
  (occurred_on, index) => ({ id: String(index), occurred_on }) as Txn,
);

test.each([
  ['2025-03-02', '2025-03-10', '123'],
  ['2025-03-03', '2025-03-09', ''],
  ['2025-03-11', '9999-12-31', '0'],
  ['2024-01-01', '2025-03-01', '4'],
  ['2025-03-10', '2025-03-02', ''],
])('%s to %s holds the rows "%s"', (from, to, ids) => {
  expect(
    sliceTxns(rows, from, to)
      .map((row) => row.id)
      .join(''),
  ).toBe(ids);
});

test('a window that was cut off may lack rows of its oldest day and before', () => {
  const cut = { rows, truncated: true };
  expect(['2025-02-27', '2025-02-28', '2025-03-01'].map((from) => windowTruncatedFor(cut, from))).toEqual([
    true,
    true,
    false,
  ]);
  expect(windowTruncatedFor({ rows: [], truncated: true }, '2025-03-01')).toBe(true);
  expect(windowTruncatedFor({ rows, truncated: false }, '2020-01-01')).toBe(false);
});
