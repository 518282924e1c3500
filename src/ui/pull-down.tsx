import { View } from 'react-native';
import { GestureDetector, usePanGesture } from 'react-native-gesture-handler';
import { scheduleOnRN } from 'react-native-worklets';

import { isPulledDown, type PullDownProps } from '@/ui/pulled-down';

/** Gestures work only inside this; a modal needs its own. */
export { GestureHandlerRootView as PullArea } from 'react-native-gesture-handler';

/** The part of a panel by which it can be pulled away. */
export function PullDown({ enabled, offset, onRelease, style, children }: PullDownProps) {
  const pull = usePanGesture({
    enabled,
    activeOffsetY: 8,
    failOffsetX: [-24, 24],
    onUpdate: ({ translationY }) => {
      'worklet';
      offset.set(Math.max(0, translationY));
    },
    onDeactivate: ({ translationY, velocityY }) => {
      'worklet';
      scheduleOnRN(onRelease, isPulledDown(translationY, velocityY));
    },
  });
  return (
    <GestureDetector gesture={pull}>
      <View collapsable={false} style={style}>
        {children}
      </View>
    </GestureDetector>
  );
}
