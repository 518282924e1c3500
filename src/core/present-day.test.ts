import { AppState } from 'react-native';

import './present-day';
import { fixToday, today } from './today';

const HOUR_MS = 3_600_000;
const PART_MS = 19 * 24 * HOUR_MS;

/** The phones' engine looks at the system's time zone only when asked for a part of the calendar that it doesn't know. */
function startEngine(phone: { hoursAhead: number }) {
  let { hoursAhead } = phone;
  let outdated = false;
  const known = new Set<number>();

  function localTime(moment: Date) {
    if (outdated) {
      ({ hoursAhead } = phone);
      known.clear();
      outdated = false;
    }
    const part = Math.floor(moment.getTime() / PART_MS);
    if (!known.has(part)) outdated = hoursAhead !== phone.hoursAhead;
    known.add(part);
    return new Date(moment.getTime() + hoursAhead * HOUR_MS);
  }

  const answer = (
    question: 'getFullYear' | 'getMonth' | 'getDate' | 'getTimezoneOffset',
    read: (local: Date) => number,
  ) =>
    jest.spyOn(Date.prototype, question).mockImplementation(function (this: Date) {
      return read(localTime(this));
    });
  answer('getFullYear', (local) => local.getUTCFullYear());
  answer('getMonth', (local) => local.getUTCMonth());
  answer('getDate', (local) => local.getUTCDate());
  answer('getTimezoneOffset', () => -60 * hoursAhead);
}

test('after a journey today is the day where the phone is now', () => {
  const { calls } = jest.spyOn(AppState, 'addEventListener').mock;
  fixToday();
  jest.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-12-24T20:00:00Z'));
  const phone = { hoursAhead: 7 };
  startEngine(phone);
  expect(today()).toBe('2026-12-25');
  phone.hoursAhead = -8;
  for (const [, returned] of calls) returned('active');
  expect(today()).toBe('2026-12-24');
});
