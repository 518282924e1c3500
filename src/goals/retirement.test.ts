import { createHash } from 'node:crypto';

import {
  drawdownLastsUntil,
  monthlyInvestRate,
  monthlyLoanRate,
  realReturnOf,
  retirementCorpusOf,
  safeRateFor,
  safeRateForPlan,
} from './retirement';
import { SAFE_RATE_TABLE } from './safe-rate-table';
import { gbmParams, mulberry32, normalSampler, seedFrom, solveSafeRate } from './simulated-markets';

it('turns yearly rates into real and monthly ones', () => {
  expect(realReturnOf(8, 4)).toBeCloseTo(3.846153846, 9);
  expect(realReturnOf(5, -100)).toBe(0);
  expect((1 + monthlyInvestRate(8)) ** 12).toBeCloseTo(1.08, 12);
  expect([0, -100, -150].map(monthlyInvestRate)).toEqual([0, -1, -1]);
  expect(monthlyLoanRate(9.6)).toBeCloseTo(0.008, 12);
});

it('finds the capital that a spending needs, and how long savings last', () => {
  expect(retirementCorpusOf(25e6, 4)).toBe(7.5e9);
  expect([retirementCorpusOf(25e6, 0), retirementCorpusOf(0, 4)]).toEqual([0, 0]);

  const plan = {
    currentAge: 60,
    savings: 3e9,
    monthlySpending: 25e6,
    nominalReturn: 8,
    retirementReturn: null,
    inflation: 4,
  };
  expect(drawdownLastsUntil(plan)).toBeCloseTo(72.583333333, 9);
  // Three thousand million last 120 months when they only keep up with prices.
  expect(drawdownLastsUntil({ ...plan, retirementReturn: 4 })).toBeCloseTo(70, 9);
  expect(drawdownLastsUntil({ ...plan, monthlySpending: 5e6 })).toBeNull();
  expect(drawdownLastsUntil({ ...plan, monthlySpending: 0 })).toBeNull();
  expect(drawdownLastsUntil({ ...plan, savings: -1 })).toBe(60);
  expect(drawdownLastsUntil({ ...plan, nominalReturn: -100 })).toBeCloseTo(60 + 1 / 12, 9);
});

it('draws the published random sequences', () => {
  expect([seedFrom(''), seedFrom('a')]).toEqual([2166136261, 3826002220]);
  const uniform = mulberry32(1);
  expect([uniform(), uniform(), uniform()]).toEqual([
    0.6270739405881613, 0.002735721180215478, 0.5274470399599522,
  ]);
  const normal = normalSampler(mulberry32(7));
  const draws = Array.from({ length: 20_000 }, normal);
  const average = draws.reduce((sum, z) => sum + z, 0) / draws.length;
  expect(average).toBeCloseTo(0, 1);
  expect(draws.reduce((sum, z) => sum + (z - average) ** 2, 0) / draws.length).toBeCloseTo(1, 1);
  expect(gbmParams(-100, -5, 12)).toEqual({ drift: Number.NEGATIVE_INFINITY, diffusion: 0 });
});

it('ships the safe rates that the script computes', () => {
  expect(createHash('sha256').update(SAFE_RATE_TABLE.join(',')).digest('hex')).toBe(
    'c0c065efc743f3b67c336aedbe83e53ced3708011d5d54b9122614b4f3a9df22',
  );
  expect(solveSafeRate(30, 4, 12)).toBe(3.5904541015625);
  expect(solveSafeRate(55, 0, 24)).toBe(0.5);
  expect(solveSafeRate(5, 8, 0)).toBe(15);
});

it.each([
  [10, 0, 0, 9.998],
  [30, 4, 12, 3.59],
  [60, 8, 8, 5.877],
  // Without returns or swings, twelve and a half years share the capital.
  [12.5, 0, 0, 7.997],
  // Outside the table its edge holds.
  [70, 3, 12, 1.912],
  [1, 0, 30, 12.78],
  // Over five years 75 % are drawn, over ten 74.35 %.
  [8, 0, 12, 74.61 / 8],
  // Money that loses 2 % a year for 25 years bears less than what keeps up with prices.
  [25, -2, 12, 1.8792652858],
])('reads the safe rate for %p years at %p %% with a volatility of %p', (years, real, volatility, rate) => {
  expect(safeRateFor(years, real, volatility)).toBeCloseTo(rate, 9);
});

it('reads the safe rate for a plan', () => {
  const plan = {
    retireAge: 60,
    lifeExpectancy: 85,
    nominalReturn: 8,
    retirementReturn: null,
    inflation: 4,
    volatility: 12,
  };
  expect(safeRateForPlan(plan)).toBeCloseTo(3.729 + 0.385 * 0.846153846, 8);
  expect(safeRateForPlan({ ...plan, retirementReturn: 4 })).toBeCloseTo(2.447, 9);
  expect([60, null].map((lifeExpectancy) => safeRateForPlan({ ...plan, lifeExpectancy }))).toEqual([
    0.5, 0.5,
  ]);
});
