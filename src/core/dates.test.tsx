import { runInThisContext } from 'node:vm';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { setDatePattern, useDateFormat } from './date-pattern';
import {
  calendarDayOf,
  formatDate,
  formatDateAs,
  holdingDuration,
  isCalendarDate,
  monthsSince,
  notifWhen,
} from './dates';
import { fixToday, isFutureDate, localISODate, today } from './today';

afterEach(() => fixToday());

// Seven hours before UTC, eight behind it, and where clocks change at midnight.
describe.each(['Asia/Ho_Chi_Minh', 'America/Los_Angeles', 'Africa/Cairo'])('in %s', (zone) => {
  const here = process.env.TZ;
  const moveTo = (place?: string) =>
    runInThisContext(place ? `process.env.TZ = '${place}'` : 'delete process.env.TZ');
  beforeAll(() => moveTo(zone));
  afterAll(() => moveTo(here));

  it('keeps to the local calendar, also late in the evening and on days when clocks change', () => {
    expect(localISODate(new Date(2025, 0, 31, 23, 59))).toBe('2025-01-31');
    expect(localISODate(new Date(2025, 0, 31, 0, 0))).toBe('2025-01-31');
    expect(calendarDayOf(new Date(2025, 2, 9, 23, 30).toISOString())).toBe('2025-03-09');
    // Cairo has no midnight on this day.
    expect(localISODate(new Date(2025, 3, 25))).toBe('2025-04-25');
    expect(calendarDayOf('2025-99-99T00:00:00Z')).toBe('2025-99-99');
    expect(today()).toBe(localISODate(new Date()));
    fixToday('2025-06-11');
    expect(['2025-06-11', '2025-06-12', ''].map(isFutureDate)).toEqual([false, true, false]);
  });

  it('writes a date in every language and order', () => {
    const date = '2025-03-05';
    expect(formatDate(date, 'vi')).toBe('05/03/2025');
    expect(formatDate(date, 'en')).toBe('5\u00a0Mar 2025');
    expect(formatDate(date, 'ja')).toBe('2025年3月5日');
    expect(formatDate(date, 'ko')).toBe('2025년 3월\u00a05일');
    expect(formatDate('2025-13-05', 'en')).toBe('2025-13-05');
    expect(formatDate(null, 'en')).toBe('');
    expect(formatDateAs(date, 'dmy', 'en')).toBe('05/03/2025');
    expect(formatDateAs(date, 'mdy', 'vi')).toBe('03/05/2025');
    expect(formatDateAs(new Date(2025, 2, 5, 23).toISOString(), 'ymd', 'vi')).toBe(date);
    expect(formatDateAs('soon', 'ymd', 'vi')).toBe('soon');
  });

  it.each<[string, string | undefined, object]>([
    ['2023-03-15', '2025-06-14', { kind: 'years', years: 2, months: 2 }],
    ['2024-06-11', undefined, { kind: 'years', years: 1, months: 0 }],
    ['2024-12-11', undefined, { kind: 'months', months: 6 }],
    ['2024-01-31', '2024-02-29', { kind: 'days', days: 29 }],
    ['2025-06-09', undefined, { kind: 'days', days: 2 }],
    ['2025-03-08', '2025-03-10', { kind: 'days', days: 2 }],
    ['2025-06-10', undefined, { kind: 'today' }],
    ['2025-06-12', undefined, { kind: 'notStarted' }],
    ['2025-07-01', undefined, { kind: 'notStarted' }],
    ['soon', undefined, { kind: 'invalid' }],
  ])('holding from %p to %p', (start, end, duration) => {
    fixToday('2025-06-11');
    expect(holdingDuration(start, end)).toEqual(duration);
  });

  it('counts months and notification days by the calendar, not by hours', () => {
    const now = new Date(2025, 5, 11, 0, 1);
    const at = (...parts: [number, number, number, number, number]) => new Date(...parts).toISOString();
    expect(notifWhen(at(2025, 5, 10, 23, 59), '2025-06-11')).toEqual({ kind: 'yesterday', time: '23:59' });
    expect(notifWhen(at(2025, 5, 12, 8, 5), '2025-06-11')).toEqual({ kind: 'today', time: '08:05' });
    expect(notifWhen(at(2025, 5, 9, 8, 5), '2025-06-11')).toEqual({
      kind: 'older',
      time: '08:05',
      dateIso: '2025-06-09',
    });
    expect(notifWhen('soon', '2025-06-11')).toBeNull();
    expect(monthsSince(at(2025, 3, 12, 9, 0), now)).toBe(1);
    expect(monthsSince(at(2025, 3, 11, 9, 0), now)).toBe(2);
    expect(monthsSince(null, now)).toBeNull();
  });
});

it('knows real calendar dates', () => {
  expect(['2024-02-29', '2025-02-29', '2025-1-2', '1/2/2025', '', 20250102].map(isCalendarDate)).toEqual([
    true,
    false,
    false,
    false,
    false,
    false,
  ]);
});

it('shows the stored order and switches every screen at once', async () => {
  await AsyncStorage.setItem('lorimel.datePattern.v1', 'ymd');
  const Sample = () => <Text>{useDateFormat()('2026-12-31')}</Text>;
  await render(
    <>
      <Sample />
      <Sample />
    </>,
  );
  expect(await screen.findAllByText('2026-12-31')).toHaveLength(2);
  await act(() => setDatePattern('mdy'));
  expect(screen.getAllByText('12/31/2026')).toHaveLength(2);
  expect(await AsyncStorage.getItem('lorimel.datePattern.v1')).toBe('mdy');
});
