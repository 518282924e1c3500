import type { Txn } from './records';
import { sliceTxns, txnWindowFor, windowTruncatedFor } from './txn-window';

test.each([
  ['a recent range', '2025-03-01', '2025-03-31', null, '2022-12-31', '9999-12-31'],
  ['an older one', '2020-05-01', '2020-05-31', null, '2020-05-01', '9999-12-31'],
  ['a window that reaches further', '2025-03-01', '2025-03-31', '2019-01-01', '2019-01-01', '9999-12-31'],
])('%s is covered by a window that never shrinks', (_case, from, to, held, start, end) => {
  const previous = held === null ? null : { from: held, to: '9999-12-31' };
  expect(txnWindowFor(from, to, previous, '2025-03-10')).toEqual({ from: start, to: end });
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
