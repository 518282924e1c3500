import type { ViewStyle } from 'react-native';

/** For a panel that a browser scrolls with its head and foot; a phone's windows are never that low. */
export const scrollsWhole: ViewStyle | null = null;

/** For the foot of such a panel that stays in sight all the same. */
export const staysBelow: ViewStyle | null = null;
