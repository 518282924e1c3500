import { renderHook } from '@testing-library/react-native';

import { useTurningTap } from './later-press';

test('only the second half of the double tap that turned a page is taken from what stands there', async () => {
  const { result, rerender } = await renderHook(useTurningTap, { initialProps: 'keypad' });
  const tap = (timestamp: number, pageX = 100) =>
    result.current({ nativeEvent: { timestamp, pageX, pageY: 700 } });
  // A digit typed twice, then "Next", tapped three times by a shaking hand
  expect([tap(1000), tap(1150), tap(2000)]).toEqual([false, false, false]);
  await rerender('details');
  expect([tap(2150), tap(2300), tap(2900)]).toEqual([true, true, false]);
  // Somebody quick, who taps something else on the next page
  await rerender('keypad');
  expect(tap(3000, 300)).toBe(false);
});
