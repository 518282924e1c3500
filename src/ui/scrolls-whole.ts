import type { RefObject } from 'react';
import type { ViewInstance, ViewStyle } from 'react-native';

/** For a panel that a browser scrolls with its head and foot; a phone's windows are never that low. */
export const scrollsWhole: ViewStyle | null = null;

/** For the foot of such a panel that stays in sight all the same. */
export const staysBelow: ViewStyle | null = null;

/** Keeps the place of each page of a panel that scrolls as a whole. */
export function useWholePages(_content: RefObject<ViewInstance | null>, _page: string, _onTop: boolean) {}
