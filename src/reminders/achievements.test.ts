import AsyncStorage from '@react-native-async-storage/async-storage';

import { checkAchievements } from './achievements';
import { device } from './jest-device';
import { resetNotifications } from './reminders';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);

const check = (tierIndex: number | null, totalDebt: number | null, familyId = 'home', enabled = true) =>
  checkAchievements({
    enabled,
    familyId,
    tierIndex,
    totalDebt,
    tierUpTitle: '',
    tierUpBody: 'tier',
    debtClearTitle: '',
    debtClearBody: 'debt',
  });

/** What was shown since the last look. */
const shown = () => device.announced.splice(0);

beforeEach(async () => {
  await AsyncStorage.clear();
  shown();
});

// Each look is a pair of rank and total debt. In the second case rank 3 is told once, since the
// best rank stays 3 when the household falls back to 2. In the third the best starts at -1, so 3
// is silent and only 4 is told.
test.each([
  ['a first look is silent', [[4, 0]], []],
  [
    'a higher rank than ever',
    [
      [2, 9],
      [null, 9],
      [3, 9],
      [2, 9],
      [3, 9],
    ],
    ['tier'],
  ],
  [
    'the first complete score',
    [
      [null, 9],
      [3, 9],
      [4, 9],
    ],
    ['tier'],
  ],
  [
    'debts paid off, twice',
    [
      [1, 100],
      [1, 0],
      [1, 50],
      [1, 0],
    ],
    ['debt', 'debt'],
  ],
  [
    'a debt deleted, another paid off',
    [
      [1, 100],
      [1, null],
      [1, 50],
      [1, 0],
    ],
    ['debt'],
  ],
  [
    'both at once',
    [
      [1, 100],
      [2, -1],
    ],
    ['tier', 'debt'],
  ],
] satisfies [string, [number | null, number | null][], string[]][])('%s', async (_case, looks, notices) => {
  // Not waited for one by one: looks that overlap tell nothing twice.
  await Promise.all(looks.map(([tier, debt]) => check(tier, debt)));
  expect(shown()).toEqual(notices);
});

test('another household, a switch turned off and a departure', async () => {
  await check(1, 100);
  // Switched off, the check returns before it stores anything.
  await check(4, 0, 'home', false);
  await check(4, 0, 'other');
  expect(shown()).toEqual([]);
  // The look at the other household has replaced the stored state, so this is a first look at home
  // again.
  await check(1, 100);
  // The check begins before the reset raises its count. After its read it finds the person gone,
  // and neither stores nor tells.
  await Promise.all([check(4, 0), resetNotifications()]);
  expect([shown(), await AsyncStorage.getItem('lorimel.notif.state.v1')]).toEqual([[], null]);
});
