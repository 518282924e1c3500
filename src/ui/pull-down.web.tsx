import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { isPulledDown, type PullDownProps } from '@/ui/pulled-down';

export { View as PullArea } from 'react-native';

/** The part of a panel by which it can be pulled away. */
export function PullDown({ enabled, offset, onRelease, style, children }: PullDownProps) {
  const start = useRef({ x: 0, y: 0, at: 0 });
  return (
    <View
      onStartShouldSetResponderCapture={({ nativeEvent: { pageX, pageY, timestamp } }) => {
        start.current = { x: pageX, y: pageY, at: timestamp };
        return false; // What lies inside still takes taps.
      }}
      onMoveShouldSetResponder={({ nativeEvent: { pageX, pageY } }) =>
        enabled && pageY - start.current.y > 8 && Math.abs(pageX - start.current.x) < 24
      }
      onResponderMove={({ nativeEvent }) => offset.set(Math.max(0, nativeEvent.pageY - start.current.y))}
      onResponderRelease={({ nativeEvent: { pageY, timestamp } }) => {
        const distance = pageY - start.current.y;
        onRelease(isPulledDown(distance, (1000 * distance) / (timestamp - start.current.at)));
      }}
      onResponderTerminate={() => onRelease(false)}
      style={[style, enabled && styles.held]}
    >
      {children}
    </View>
  );
}

/** The finger pulls the panel and does not scroll the page. */
const held = { flexShrink: 0, touchAction: 'none' };
const styles = StyleSheet.create({ held });
