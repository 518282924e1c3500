import { makeDemo } from '@/demo/household';

import {
  comparableTrend,
  computeHealthScoreLocal,
  currentVersionTrend,
  debtRateWeight,
  houseRankIndexOf,
  houseRankOf,
  labelFor,
  levelOf,
  savingsRateOf,
  savingsScoreOf,
} from './health';
import type { Snapshot } from './records';

// The rules themselves are tested with the database's, which have to give the same scores.

const { household } = makeDemo('2025-06-11');
const [asset, debt] = [household.assets[0]!, household.liabilities[0]!];

it('scores a household on five pillars', () => {
  const assets = [
    { ...asset, category: 'Savings', current_value: 600 } as const,
    { ...asset, category: 'EmergencyFund', current_value: 300 } as const,
    { ...asset, category: 'Stock', current_value: 100, liquidity: 'Medium' } as const,
  ];
  const mortgage = { ...debt, current_balance: 400, interest_rate: 8 };
  const score = computeHealthScoreLocal(assets, [mortgage], 50, '2025-06-11', 100);
  expect(score).toMatchObject({ overall_score: 81, is_complete: true, status_label: 'Rất khoẻ mạnh' });
  const pillars = Object.values(score.sub_scores).map((pillar) => pillar.score);
  expect(pillars).toEqual([84, 100, 100, expect.closeTo(5.49, 2), 100]);

  const partly = computeHealthScoreLocal(assets, [mortgage], null, '2025-06-11', null);
  // (84 × 24 + 5.49 × 16) ÷ 40
  expect(partly).toMatchObject({
    overall_score: 53,
    metrics_available: 2,
    is_provisional: true,
    status_label: null,
  });
  expect(computeHealthScoreLocal([], [mortgage], 0, '2025-06-11', undefined)).toMatchObject({
    overall_score: null,
    metrics_available: 0,
    is_provisional: false,
    status_label: 'Chưa đủ dữ liệu',
  });
});

it('weighs savings and interest', () => {
  expect([savingsRateOf(100, 0), savingsRateOf(100, 80), savingsRateOf(1, 500), savingsRateOf(0, 5)]).toEqual(
    [null, 20, -999, null],
  );
  expect([savingsScoreOf(100, 80), savingsScoreOf(100, 120), savingsScoreOf(100, null)]).toEqual([
    50,
    0,
    null,
  ]);
  expect([null, 0, 8, 10, 30].map(debtRateWeight)).toEqual([1, 0.5, 0.8, 1, 2]);
});

it('names levels and ranks from their first point on', () => {
  expect([67, 66.99, 34, 33.99, null].map(levelOf)).toEqual(['high', 'mid', 'mid', 'low', null]);
  expect([null, -5, 19.9, 20, 80, 100].map(houseRankIndexOf)).toEqual([0, 0, 0, 1, 4, 4]);
  expect(houseRankOf(79).key).toBe('concrete');
  expect(labelFor(60).label).toBe('Khoẻ mạnh');
});

it('compares only closings scored by the present rules', () => {
  const closing = household.snapshots[0]!;
  const versions: Snapshot[] = [3, null, 2, 3].map((health_scoring_version) => ({
    ...closing,
    health_scoring_version,
  }));
  expect(currentVersionTrend(versions)).toEqual([versions[0], versions[3]]);
});

it('compares the present score only with closings that scored the same pillars', () => {
  const complete = household.snapshots[0]!;
  const partly = { ...complete, health_liquidity: null, health_resilience: null, health_savings: null };
  const closings = [partly, complete, partly];
  const { assets, liabilities } = household;
  const declaring = (expense: number | null, income: number | null) =>
    computeHealthScoreLocal(assets, liabilities, expense, '2025-06-11', income);
  expect(comparableTrend(closings, declaring(38e6, 62e6))).toEqual([complete]);
  expect(comparableTrend(closings, declaring(null, null))).toEqual([partly, partly]);
});
