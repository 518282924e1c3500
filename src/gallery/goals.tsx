/*
 * Shows the drawings for goals and, below them, the chart of a retirement simulation run on one
 * fixed plan. The hook returns the result and a running flag; until there is a good result, a
 * waiting sign takes the chart's place.
 */
import { ScrollView, Text, useWindowDimensions, View } from 'react-native';

import { GoalArt } from '@/goals/goal-art';
import { RetirementBandChart } from '@/goals/retirement-band-chart';
import type { RetirementSimInput } from '@/goals/simulation';
import { GOAL_TEMPLATES } from '@/goals/templates';
import { useRetirementSim } from '@/goals/use-retirement-sim';
import { Calculating } from '@/ui/calculating';
import { colors, radius, spacing, text } from '@/ui/theme';

/**
 * Declared outside the component, so each render passes the same object to the hook. Its ages give
 * 22 years until retirement, from 38 to 60, and 25 more until 85.
 */
const plan: RetirementSimInput = {
  currentAge: 38,
  retireAge: 60,
  lifeExpectancy: 85,
  monthlySpending: 25_000_000,
  currentSavings: 783_000_000,
  monthlyContribution: 14_000_000,
  nominalReturn: 8,
  inflation: 4,
  volatility: 12,
};

/**
 * Axis-sized label in billions with one decimal: 783,000,000 becomes "0.8B".
 */
const short = (amount: number) => `${(amount / 1e9).toFixed(1)}B`;

/**
 * The ids double as React keys below, so they have to be distinct.
 */
const templates = [...GOAL_TEMPLATES.map(({ id }) => id), 'emergency'];

export default function Goals() {
  const { width } = useWindowDimensions();
  // `ok` must be checked before the bands are read. The chart's width takes off the scroll view's
  // padding on both sides, so change the two together. A success rate of 0.87 reads "87 in 100".
  const { result, running } = useRetirementSim(plan);
  return (
    <ScrollView contentContainerStyle={{ padding: spacing.lg, gap: spacing.lg }}>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md }}>
        {templates.map((template) => (
          <GoalArt key={template} illustrationId={null} template={template} size={64} />
        ))}
        <GoalArt illustrationId="goal:14" template={null} size={64} />
        <GoalArt illustrationId="goal:gone" template={null} size={64} />
        <View style={{ padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.forest }}>
          <GoalArt illustrationId={null} template="retirement" size={88} tone="light" />
        </View>
      </View>
      {running || !result?.ok ? (
        <Calculating label="…" />
      ) : (
        <View>
          <Text style={text.muted}>{Math.round(result.successRate * 100)} in 100</Text>
          <RetirementBandChart
            bands={result.bands}
            retireAge={plan.retireAge}
            width={width - 2 * spacing.lg}
            format={short}
          />
        </View>
      )}
    </ScrollView>
  );
}
