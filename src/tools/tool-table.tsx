import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useRef, useState } from 'react';
import { ScrollView, type ScrollViewInstance, StyleSheet, Text, type TextStyle, View } from 'react-native';

import { axisLabelWidth } from '@/ui/charts/axis';
import { useDragScroll } from '@/ui/charts/drag-scroll';
import { useFontScale } from '@/ui/large-text';
import { colors, font, fontFamily } from '@/ui/theme';

/** How wide the fade is, and the room that the last column has beside it. */
const FADE = 28;
/** Between two columns. */
const GAP = 12;

type ScrollTableProps = {
  /** The width of its place, 0 until `onRoom` has told it. */
  room: number;
  onRoom: (width: number) => void;
  children: ReactNode;
};

/** A table that scrolls sideways where it is wider than its place; a fade then says that it goes on. */
function ScrollTable({ room, onRoom, children }: ScrollTableProps) {
  const scroll = useRef<ScrollViewInstance>(null);
  const [width, setWidth] = useState(0);
  const goesOn = width > room + 1; // Browsers round.
  useDragScroll(scroll);
  return (
    <View>
      <ScrollView
        ref={scroll}
        horizontal
        showsHorizontalScrollIndicator={false}
        onLayout={({ nativeEvent }) => onRoom(nativeEvent.layout.width)}
        contentContainerStyle={[styles.content, goesOn && styles.roomy]}
      >
        <View style={styles.content} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
          {children}
        </View>
      </ScrollView>
      {goesOn && (
        <LinearGradient
          colors={['rgba(247,247,245,0)', colors.cloud]}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={styles.fade}
        />
      )}
    </View>
  );
}

type ToolColumn<Row> = {
  title: string;
  text: (row: Row) => string;
  style?: TextStyle | ((row: Row) => TextStyle | undefined);
};

/** Latin letters and the signs of currencies are no wider than digits. */
const widthOf = (text: string, fontSize: number) =>
  axisLabelWidth(text.replace(/[\p{Script=Latin}\p{Sc}]/gu, '0'), fontSize);

/**
 * How much further apart columns of these widths stand so that the edge of their place cuts through figures. Where it fell
 * between two columns, the table would look complete.
 */
export function extraGap(widths: readonly number[], room: number): number {
  let end = 0;
  for (const [place, width] of widths.entries()) {
    if (end + width > room) {
      const isCutInSight = room - end - GAP > FADE + GAP;
      return place < 2 || isCutInSight ? 0 : (room + GAP - end) / (place - 1);
    }
    end += width;
  }
  return 0;
}

type ToolTableProps<Row> = {
  /** The first stands at the left, the figures after it at the right. */
  columns: readonly ToolColumn<Row>[];
  rows: readonly Row[];
};

/** No figure is ever shortened: each column is as wide as its longest text, and all grow together into the room there is. */
export function ToolTable<Row>({ columns, rows }: ToolTableProps<Row>) {
  const fontScale = useFontScale();
  const [room, setRoom] = useState(0);
  const cells = rows.map((row) => columns.map(({ text }) => text(row)));
  const widths = columns.map(({ title }, place) => {
    const texts = [title, ...cells.map((row) => row[place] ?? '')];
    const widest = Math.max(...texts.map((text) => widthOf(text, font.small * fontScale)));
    return Math.ceil(widest) + (place > 0 ? GAP : 0);
  });
  const extra = extraGap(widths, room);
  const cellStyle = (place: number) => [
    styles.cell,
    place > 0 && styles.right,
    { width: (widths[place] ?? 0) + (place > 0 ? extra : 0), flexGrow: place > 0 ? 1 : 0 },
  ];
  return (
    <ScrollTable room={room} onRoom={setRoom}>
      <View role="table" style={styles.table}>
        <View role="row" style={styles.row}>
          {columns.map(({ title }, place) => (
            <Text key={title} role="columnheader" style={[cellStyle(place), styles.heading]}>
              {title}
            </Text>
          ))}
        </View>
        {rows.map((row, line) => (
          <View key={line} role="row" style={[styles.row, styles.ruled]}>
            {columns.map(({ title, style }, place) => (
              <Text
                key={title}
                role="cell"
                numberOfLines={1}
                style={[cellStyle(place), typeof style === 'function' ? style(row) : style]}
              >
                {cells[line]?.[place]}
              </Text>
            ))}
          </View>
        ))}
      </View>
    </ScrollTable>
  );
}

export const cellStyles = StyleSheet.create({
  strong: { fontFamily: fontFamily.bold },
  gain: { color: colors.positive },
  cost: { color: colors.warning },
});

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  roomy: { paddingRight: FADE },
  fade: { position: 'absolute', top: 0, bottom: 0, right: 0, width: FADE, pointerEvents: 'none' },
  table: { flexGrow: 1 },
  row: { flexDirection: 'row', paddingVertical: 10 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  cell: {
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    fontVariant: ['tabular-nums'],
    color: colors.ink,
  },
  right: { paddingLeft: GAP, textAlign: 'right' },
  heading: { fontFamily: fontFamily.medium, color: colors.tertiary, fontSize: font.tiny },
});
