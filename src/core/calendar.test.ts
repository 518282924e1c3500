/*
 * Checks the pay-cycle arithmetic where months are uneven: short months, leap years, turns of the
 * year and the last date of four digits. Single cycles are fixed in a table, then long runs are
 * checked for gaps, and the rest covers shifting, odd input, days and weeks.
 */
import {
  addDays,
  daysLeftInCycle,
  normalizePayday,
  onWeekdays,
  payCycleOf,
  payCyclesAround,
  shiftPayCycle,
  weekdayOf,
  weekOf,
} from './calendar';

// Payday 31 on 2025-02-28: min(31, 28) = 28 is reached, so a cycle starts that day and ends the
// day before 2025-03-31. In the last row the next payday falls in the year 10000, so the cycle
// stops at 9999-12-31.
test.each([
  [15, '2025-01-10', '2024-12-15', '2025-01-14'],
  [15, '2025-01-15', '2025-01-15', '2025-02-14'],
  [1, '2025-12-31', '2025-12-01', '2025-12-31'],
  [1, '2024-02-29', '2024-02-01', '2024-02-29'],
  [29, '2025-02-28', '2025-02-28', '2025-03-28'],
  [29, '2024-02-28', '2024-01-29', '2024-02-28'],
  [30, '2025-03-01', '2025-02-28', '2025-03-29'],
  [31, '2025-02-27', '2025-01-31', '2025-02-27'],
  [31, '2025-02-28', '2025-02-28', '2025-03-30'],
  [31, '2025-03-30', '2025-02-28', '2025-03-30'],
  [31, '2025-03-31', '2025-03-31', '2025-04-29'],
  [15, '9999-12-31', '9999-12-15', '9999-12-31'],
])('with payday %i, %s lies in %s to %s', (payday, date, start, end) => {
  expect(payCycleOf(date, payday)).toEqual({ start, end });
});

test.each([1, 15, 28, 29, 30, 31])(
  'cycles of payday %i follow each other without gap or overlap',
  (payday) => {
    const cycles = payCyclesAround('2024-01-31', payday, 14, 30);
    // 14 before, 30 after and the present one; they start from November 2022 to July 2026, so
    // February is met with 28 and with 29 days.
    expect(cycles).toHaveLength(45);
    for (const [index, cycle] of cycles.entries()) {
      const next = cycles[index + 1];
      if (next) expect(addDays(cycle.end, 1)).toBe(next.start);
      // Both edge days must lead back to the same cycle.
      expect([payCycleOf(cycle.start, payday), payCycleOf(cycle.end, payday)]).toEqual([cycle, cycle]);
    }
  },
);

test('a cycle moves by whole cycles, over years and short months', () => {
  const cycle = payCycleOf('2025-01-31', 31);
  expect(shiftPayCycle(cycle, 1, 31).start).toBe('2025-02-28');
  // The payday is passed anew each time, so a start cut to the 28th returns to the 31st.
  expect(shiftPayCycle(shiftPayCycle(cycle, 1, 31), 1, 31).start).toBe('2025-03-31');
  expect(shiftPayCycle(cycle, -13, 31)).toEqual({ start: '2023-12-31', end: '2024-01-30' });
});

test('whatever is no payday counts as the first, and what is no date is refused', () => {
  // '' becomes 0 as a number and is out of range, while '15' is read as 15.
  expect([0, 32, 7.5, '', null, undefined, 'x', '15', 31].map(normalizePayday)).toEqual([
    1, 1, 1, 1, 1, 1, 1, 15, 31,
  ]);
  for (const text of ['2025-02-29', '2025-13-01', '2025-1-1', ''])
    expect(() => payCycleOf(text, 1)).toThrow(new RangeError(`Invalid date: ${text}`));
});

test('days and weeks', () => {
  const cycle = payCycleOf('2025-01-20', 15);
  expect(['2025-02-14', '2025-01-15', '2025-02-15'].map((date) => daysLeftInCycle(cycle, date))).toEqual([
    1, 31, 0,
  ]);
  expect(weekOf('2025-01-01')).toEqual({ start: '2024-12-30', end: '2025-01-05' });
  expect(['1969-12-28', '1970-01-01', '2025-01-05'].map(weekdayOf)).toEqual([0, 4, 0]);
  // 2025-01-01 is a Wednesday, 3; the empty set stands for all days.
  expect(
    [new Set<number>(), new Set([1]), new Set([3])].map((days) => onWeekdays('2025-01-01', days)),
  ).toEqual([true, false, true]);
});
