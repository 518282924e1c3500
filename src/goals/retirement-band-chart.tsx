import { View } from 'react-native';
import Svg, { Line, Path, Text as SvgText } from 'react-native-svg';

import { colors, font, fontFamily } from '@/ui/theme';

import type { AgeBand } from './simulation';

const ABOVE = 8;
const BELOW = 20;

type RetirementBandChartProps = {
  bands: readonly AgeBand[];
  /** Null for whoever is retired already. */
  retireAge: number | null;
  width: number;
  height?: number;
  format: (amount: number) => string;
};

/** How wealth may spread with age: eight of ten markets stay within the pale band, half within the darker one. */
export function RetirementBandChart({
  bands,
  retireAge,
  width,
  height = 200,
  format,
}: RetirementBandChartProps) {
  const first = bands[0];
  const last = bands.at(-1);
  if (!first || !last || bands.length < 2 || width <= 0) return null;

  const plot = Math.max(10, height - ABOVE - BELOW);
  const base = ABOVE + plot;
  const most = Math.max(0, ...bands.map(({ p90 }) => p90));
  const place = (index: number, value: number) =>
    `${(index / (bands.length - 1)) * width} ${base - (Math.max(0, value) / (most || 1)) * plot}`;
  const along = (of: Exclude<keyof AgeBand, 'age'>) => bands.map((band, index) => place(index, band[of]));
  const between = (upper: string[], lower: string[]) => `M${[...upper, ...lower.reverse()].join('L')}Z`;

  const span = last.age - first.age;
  const sinceFirst = (retireAge ?? first.age) - first.age;
  const retireX = span > 0 ? Math.min(Math.max((sinceFirst / span) * width, 0), width) : 0;
  /** The scale's end stands where the savings are low: at their start or, for whoever lives on them, at their end. */
  const falls = first.p90 > last.p90;
  const label = { y: height - 6, fontSize: font.tiny, fontFamily: fontFamily.regular, fill: colors.tertiary };

  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${first.age} – ${last.age}: ${format(last.p10)} – ${format(last.p90)}`}
    >
      <Svg width={width} height={height}>
        <Path d={between(along('p90'), along('p10'))} fill={colors.mint} fillOpacity={0.55} />
        <Path d={between(along('p75'), along('p25'))} fill={colors.mint} />
        <Path d={`M${along('p50').join('L')}`} stroke={colors.forest} strokeWidth={2} fill="none" />
        {retireAge !== null && (
          <Line
            x1={retireX}
            x2={retireX}
            y1={ABOVE}
            y2={base}
            stroke={colors.slate}
            strokeOpacity={0.7}
            strokeDasharray={[3, 3]}
          />
        )}
        <Line x1={0} x2={width} y1={base} y2={base} stroke={colors.border} />
        <SvgText x={0} {...label}>
          {first.age}
        </SvgText>
        <SvgText x={width} textAnchor="end" {...label}>
          {last.age}
        </SvgText>
        {most > 0 && (
          <>
            <Line x1={0} x2={width} y1={ABOVE} y2={ABOVE} stroke={colors.border} strokeOpacity={0.6} />
            <SvgText x={falls ? width : 0} textAnchor={falls ? 'end' : 'start'} {...label} y={ABOVE + 16}>
              {format(most)}
            </SvgText>
          </>
        )}
      </Svg>
    </View>
  );
}
