import type { ViewStyle } from 'react-native';

type Lazy = ViewStyle & { contentVisibility: 'auto'; containIntrinsicHeight: string };

export const lazyItem = (height = 160): ViewStyle => {
  const lazy: Lazy = { contentVisibility: 'auto', containIntrinsicHeight: `auto ${height}px` };
  return lazy;
};
