import { Platform } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

// Elsewhere this would count the screen's round corners, too.
const besideButtons =
  Platform.OS === 'ios' && Platform.isPad ? ({ cornerAdaptation: 'vertical' } as const) : undefined;

/** What covers a screen's upper end. A window on an iPad has its own buttons in the corner, above those of the app. */
export const useTopInset = () => useSafeAreaInsets(besideButtons).top;
