import type { ViewStyle } from 'react-native';

/**
 * For the items of long lists: a browser lays them out only when they come near the window, and until then takes them to
 * be about so high.
 */
export const lazyItem = (_height?: number): ViewStyle => ({});
