import { nextMonthOf, shiftMonth } from '@/core/months';

import { legendRows, monthGrid } from './month-grid';

test('months as a calendar shows them', () => {
  const june = monthGrid('2025-06-15');
  expect([june.length, june[0], june[5]?.slice(0, 2)]).toEqual([
    6,
    [null, null, null, null, null, null, '2025-06-01'],
    ['2025-06-30', null],
  ]);
  expect([monthGrid('2025-09-01').length, shiftMonth('2025-01-31', -2)]).toEqual([5, '2024-11-01']);
  expect(nextMonthOf('2025-12-31')).toEqual({ start: '2026-01-01', end: '2026-01-31' });
  expect([legendRows([1, 2, 3], 2), legendRows([1, 2], 0), legendRows([1, 2], 1.5)]).toEqual([
    [
      [1, 2],
      [3, null],
    ],
    [[1], [2]],
    [[1], [2]],
  ]);
});
