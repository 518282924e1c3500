import type { ViewStyle } from 'react-native';

type Scrolling = ViewStyle & { overflowY: 'auto' };

const scrolling: Scrolling = { overflowY: 'auto' };

export const scrollsWhole: ViewStyle | null = scrolling;
export const staysBelow = { position: 'sticky', bottom: 0 } as const;
