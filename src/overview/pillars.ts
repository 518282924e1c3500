/*
 * Fixes the order, icons and level colours with which the health score is shown.
 */
import type { HealthLevel, HealthPillar } from '@/core/health';
import type { IconName } from '@/ui/icon';
import { colors } from '@/ui/theme';

/** The order in which every screen lists the pillars of the health score. */
export const METRIC_ORDER: readonly HealthPillar[] = [
  'stability',
  'liquidity',
  'resilience',
  'diversification',
  'savings',
];

/**
 * Typed by pillar, so that a new pillar without an icon does not compile.
 */
export const METRIC_ICON: Readonly<Record<HealthPillar, IconName>> = {
  stability: 'ShieldCheck',
  liquidity: 'Drop',
  resilience: 'Umbrella',
  diversification: 'Basket',
  savings: 'PiggyBank',
};

const levelColors = { high: colors.positive, mid: colors.warning, low: colors.danger } as const;

/**
 * Without a level the colour is a neutral one, not that of a low score.
 */
export function levelColor(level: HealthLevel | null): string {
  return level ? levelColors[level] : colors.tertiary;
}
