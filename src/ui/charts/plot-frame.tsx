import { useEffect, useLayoutEffect, useRef, type ComponentRef, type ReactNode } from 'react';
import { type LayoutChangeEvent, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import Svg, { Line, Text as SvgText } from 'react-native-svg';

import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, font, fontFamily } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import { useDragScroll } from './drag-scroll';

export type TickMark = { value: number; label: string; y: number };

/** The value axis, which stays in place while the plot beside it scrolls. */
export function AxisLabels({
  ticks,
  width,
  height,
}: {
  ticks: readonly TickMark[];
  width: number;
  height: number;
}) {
  return (
    <View aria-hidden style={styles.untouched}>
      <Svg width={width} height={height}>
        {ticks.map(({ value, label, y }) => (
          <SvgText
            key={value}
            x={width - 8}
            y={y + 3}
            textAnchor="end"
            fontSize={font.tiny}
            fontFamily={fontFamily.regular}
            fill={colors.tertiary}
          >
            {label}
          </SvgText>
        ))}
      </Svg>
    </View>
  );
}

export function GridLines({
  ticks,
  zeroY,
  right,
}: {
  ticks: readonly TickMark[];
  zeroY: number;
  right: number;
}) {
  return (
    <>
      {ticks.map(
        ({ value, y }) =>
          value !== 0 && (
            <Line key={value} x1={0} x2={right} y1={y} y2={y} stroke={colors.border} strokeOpacity={0.6} />
          ),
      )}
      <Line x1={0} x2={right} y1={zeroY} y2={zeroY} stroke={colors.border} />
    </>
  );
}

type PeriodTargetsProps = {
  names: readonly string[];
  width: number;
  chosen: number | null;
  onPress: (index: number) => void;
};

/** Over the drawing: one place to tap for each period, as high as the plot. */
export function PeriodTargets({ names, width, chosen, onPress }: PeriodTargetsProps) {
  return (
    <View style={styles.targets}>
      {names.map((name, i) => (
        <Pressable
          key={i}
          {...toggled(i === chosen)}
          accessibilityLabel={name}
          style={{ width }}
          onPress={() => onPress(i)}
        />
      ))}
    </View>
  );
}

type PlotScrollProps = {
  width: number;
  content: number;
  /** A stretch of the content that scrolls into view when it changes. */
  reveal?: { from: number; to: number };
  children: ReactNode;
};

/** Scrolls sideways when the content is wider, and opens at its right end, where the latest periods are. */
export function PlotScroll(props: PlotScrollProps) {
  if (props.content > props.width) return <Sideways {...props} />;
  return <View style={{ width: props.width }}>{props.children}</View>;
}

function Sideways({ width, content, reveal, children }: PlotScrollProps) {
  const scroll = useRef<ComponentRef<typeof ScrollView>>(null);
  const end = content - width;
  const offset = useRef(end);
  const reduceMotion = useReduceMotion();
  useDragScroll(scroll);

  // The browser does not know `contentOffset`, and scrolls nothing on a tab that is put away or drawn in advance.
  const shown = useRef(false);
  const placedAt = useRef<number | null>(null);
  useLayoutEffect(() => {
    scroll.current?.scrollTo({ x: end, animated: false });
    if (shown.current) placedAt.current = end;
  }, [end]);
  function appear({ nativeEvent: { layout } }: LayoutChangeEvent) {
    shown.current = layout.width > 0;
    if (!shown.current || placedAt.current === end) return;
    placedAt.current = end;
    scroll.current?.scrollTo({ x: end, animated: false });
  }

  const { from, to } = reveal ?? {};
  useEffect(() => {
    if (from === undefined || to === undefined) return;
    const x = Math.min(from, Math.max(offset.current, to - width));
    if (x !== offset.current) scroll.current?.scrollTo({ x, animated: !reduceMotion });
  }, [from, to, width, reduceMotion]);

  return (
    <ScrollView
      ref={scroll}
      horizontal
      onLayout={appear}
      onScroll={({ nativeEvent }) => {
        offset.current = nativeEvent.contentOffset.x;
      }}
      scrollEventThrottle={16}
      showsHorizontalScrollIndicator={false}
      contentOffset={{ x: end, y: 0 }}
      style={{ width, flexGrow: 0 }}
    >
      <View style={{ width: content }}>{children}</View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  untouched: { pointerEvents: 'none' },
  targets: { position: 'absolute', inset: 0, flexDirection: 'row' },
});
