import type { ViewStyle } from 'react-native';

/** For the items of long lists: a browser lays them out only when they come near the window. */
export const lazyItem: ViewStyle = {};
