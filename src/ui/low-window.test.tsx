import { renderHook } from '@testing-library/react-native';
import { Dimensions } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { FontScaleContext } from './large-text';
import { useMeasures } from './low-window';

test.each([
  ['a tall phone', 844, 1, 56],
  ['a small one, whose system bars take room from the keys', 640, 1, 46],
  ['the smallest, in large text', 568, 1.35, 36],
])('the keys of %s', async (_, height, fontScale, expected) => {
  const window = { width: 360, height, scale: 2, fontScale: 1 };
  Dimensions.set({ window, screen: window });
  const { result } = await renderHook(useMeasures, {
    wrapper: ({ children }) => (
      <SafeAreaInsetsContext value={{ top: 24, bottom: 48, left: 0, right: 0 }}>
        <FontScaleContext value={fontScale}>{children}</FontScaleContext>
      </SafeAreaInsetsContext>
    ),
  });
  expect(result.current(56, 44, 35)).toBe(expected);
});
