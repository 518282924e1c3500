import type { ViewStyle } from 'react-native';

type Lazy = ViewStyle & { contentVisibility: 'auto'; containIntrinsicHeight: string };

const lazy: Lazy = { contentVisibility: 'auto', containIntrinsicHeight: 'auto 160px' };

export const lazyItem: ViewStyle = lazy;
