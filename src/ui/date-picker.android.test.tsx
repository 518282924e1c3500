import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { fireEvent, render, screen } from '@testing-library/react-native';

import { DateField } from './date-field';

jest.mock('./date-picker', () => jest.requireActual<object>('./date-picker.android'));

const HOUR_MS = 3_600_000;

type Clocks = {
  /** By how many hours the dialog's clock is ahead of the app's today. */
  ahead: number;
  /** The same on the day that is picked. */
  aheadThen: number;
};

/** Answers as Android's dialog does: with the hour it was opened at, and from 1970 on where it was told no earliest date. */
function pickInDialog([year, month, day]: readonly [number, number, number], { ahead, aheadThen }: Clocks) {
  jest.spyOn(DateTimePickerAndroid, 'open').mockImplementation(({ value, minimumDate, onValueChange }) => {
    if (!value) throw new Error('The dialog was given no day.');
    const hour = (value.getHours() + ahead + 24) % 24;
    const picked = new Date(year, month - 1, day, hour).getTime() - aheadThen * HOUR_MS;
    const date = new Date(Math.max(picked, minimumDate?.getTime() ?? 0));
    onValueChange?.({ nativeEvent: { timestamp: date.getTime(), utcOffset: 0 } }, date);
  });
}

test.each([
  { when: 'before 1970', picked: [1968, 5, 4], ahead: 0, aheadThen: 0, taken: '1968-05-04' },
  // In Saigon until June 1975.
  { when: 'when clocks were ahead', picked: [1974, 1, 1], ahead: 0, aheadThen: 1, taken: '1974-01-01' },
  {
    when: 'after a journey to the west',
    picked: [2026, 1, 1],
    ahead: -1,
    aheadThen: -1,
    taken: '2026-01-01',
  },
  { when: 'after a journey to the east', picked: [2026, 1, 1], ahead: 2, aheadThen: 2, taken: '2026-01-01' },
] as const)('a day $when is taken as it was picked', async ({ picked, taken, ...clocks }) => {
  const change = jest.fn();
  pickInDialog(picked, clocks);
  await render(<DateField value="2026-03-09" onChange={change} />);
  await fireEvent.press(screen.getByRole('button', { name: /Mar 2026/ }));
  expect(change).toHaveBeenCalledWith(taken);
});
