import { act, renderHook } from '@testing-library/react-native';

import {
  lifeExpectancyForRetired,
  type RetirementSimInput,
  type RetirementSimResult,
  simulateRetirement,
  simulationSteps,
  volatilityPresetOf,
} from './simulation';
import { mean, percentiles, shareWhere } from './statistics';
import { runInSlices, useRetirementSim } from './use-retirement-sim';

const plan: RetirementSimInput = {
  currentAge: 38,
  retireAge: 60,
  lifeExpectancy: 85,
  monthlySpending: 25_000_000,
  currentSavings: 0,
  monthlyContribution: 14_000_000,
  nominalReturn: 8,
  inflation: 4,
  volatility: 12,
};

function simulated(input: RetirementSimInput): RetirementSimResult & { ok: true } {
  const result = simulateRetirement(input);
  if (!result.ok) throw new Error(result.reason);
  return result;
}

/** Nine digits: platforms may differ in the last ones. */
const rounded = (values: (number | null)[]) => values.map((value) => value && Number(value.toPrecision(9)));

// The figures of this and the next test were computed apart from this code.
it('tests a plan against a thousand markets', () => {
  const result = simulated(plan);
  expect(result.successRate).toBe(0.651);
  const { corpusAtRetirement: corpus, sequenceRisk: risk } = result;
  expect(rounded([corpus.p10, corpus.p50, corpus.p90])).toEqual([3827489800, 5893126710, 9657465920]);
  expect(result.bands.map(({ age }) => age)).toEqual(Array.from({ length: 48 }, (_, year) => 38 + year));
  const last = result.bands.at(-1)!;
  expect(rounded([last.p10, last.p25, last.p50, last.p75, last.p90])).toEqual([
    0, 0, 2662855090, 9047371010, 18083270800,
  ]);
  expect(result.ruinAge.p10).toBeCloseTo(74 + 8 / 12, 9);
  expect(
    rounded([
      risk.earlyReturnSuccess,
      risk.earlyReturnFailure,
      risk.lifetimeReturnSuccess,
      risk.lifetimeReturnFailure,
    ]),
  ).toEqual([5.18391493, 1.53078979, 4.67522468, 2.38349166]);
  expect(risk.comparable).toBe(true);
});

it('starts drawing at once for a person who has retired', () => {
  const retired = {
    ...plan,
    currentAge: 65,
    retireAge: 65,
    lifeExpectancy: 75,
    monthlySpending: 1000,
    currentSavings: 120_000,
    monthlyContribution: -5,
    nominalReturn: 6.5,
    retirementReturn: 5,
    inflation: 3.25,
    volatility: 20,
    seedKey: 'goal-7',
  };
  const result = simulated(retired);
  expect(result.successRate).toBe(0.589);
  expect(result.corpusAtRetirement).toEqual({ p10: 120_000, p50: 120_000, p90: 120_000 });
  expect(result.ruinAge.p10).toBeCloseTo(72 + 2 / 12, 9);
  expect(result.sequenceRisk.lifetimeReturnSuccess).toBe(result.sequenceRisk.earlyReturnSuccess);
  expect(result.sequenceRisk.comparable).toBe(false);
  expect(simulated({ ...retired, seedKey: 'goal-8' }).successRate).not.toBe(0.589);
});

it('follows one line when markets never swing', () => {
  const calm = {
    ...plan,
    currentAge: 30,
    retireAge: 31,
    lifeExpectancy: 33,
    monthlySpending: 10,
    currentSavings: 100.5,
    monthlyContribution: 20,
    nominalReturn: 0,
    inflation: 0,
    volatility: null,
    paths: -3,
  };
  const result = simulated(calm);
  expect(result.bands.map(({ p10, p90 }) => [p10, p90])).toEqual([
    [100.5, 100.5],
    [340.5, 340.5],
    [220.5, 220.5],
    [100.5, 100.5],
  ]);
  expect(result).toMatchObject({ paths: 1, successRate: 1, ruinAge: { p10: null } });
  expect(result.sequenceRisk.comparable).toBe(false);
});

it('counts the months until retirement, not whole years', () => {
  const calm = { ...plan, retireAge: 39, lifeExpectancy: 40, monthlySpending: 5, currentSavings: 100 };
  const steady = { ...calm, monthlyContribution: 10, nominalReturn: 0, inflation: 0, volatility: 0 };
  for (const [savingMonths, saved] of [
    [7, 170],
    [12, 220],
    [17, 270],
  ] as const) {
    const { corpusAtRetirement, bands } = simulated({ ...steady, savingMonths });
    expect(corpusAtRetirement.p50).toBe(saved);
    expect(bands.map(({ p50 }) => p50)).toEqual([100, saved, saved - 60]);
  }
  // In the last months the person has the age already.
  const soon = simulated({ ...steady, currentAge: 39, savingMonths: 5 });
  expect([soon.corpusAtRetirement.p50, ...soon.bands.map(({ p50 }) => p50)]).toEqual([150, 100, 90]);
});

it.each<[Partial<RetirementSimInput>, string]>([
  [{ monthlySpending: 0, retireAge: 130 }, 'noSpending'],
  [{ retireAge: 37 }, 'invalidAge'],
  [{ retireAge: 121, lifeExpectancy: 122 }, 'invalidAge'],
  [{ lifeExpectancy: 60 }, 'noRetirementYears'],
  [{ lifeExpectancy: 121 }, 'noRetirementYears'],
  [{ lifeExpectancy: Number.NaN }, 'noRetirementYears'],
])('refuses %p', (change, reason) => {
  expect(simulateRetirement({ ...plan, ...change })).toEqual({ ok: false, reason });
});

it('names presets and plans ahead for the retired', () => {
  expect([6, 12, 20, 13, null].map(volatilityPresetOf)).toEqual([
    'cautious',
    'balanced',
    'aggressive',
    null,
    null,
  ]);
  expect([60, 80].map(lifeExpectancyForRetired)).toEqual([85, 90]);
});

it('summarises lists, also empty ones', () => {
  expect(percentiles([4, 2, 1, 3], [0.5, 0, 1, 2])).toEqual([2.5, 1, 4, 4]);
  expect([percentiles([5], [0.1, 0.9]), percentiles([], [0.5])]).toEqual([[5, 5], [0]]);
  expect([mean([1, 2, 6]), mean([])]).toEqual([3, 0]);
  const positive = (value: number) => value > 0;
  expect([shareWhere([1, 0, 2, -1], positive), shareWhere([], positive)]).toEqual([0.5, 0]);
});

describe('on a screen', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  it('gives other work its turn between slices, and the same result', () => {
    // Each look at the clock finds a millisecond gone.
    let clock = 0;
    jest.spyOn(performance, 'now').mockImplementation(() => clock++);
    const done = jest.fn();
    runInSlices(simulationSteps(plan), 0, done);
    let turns = 0;
    while (done.mock.calls.length === 0) {
      jest.advanceTimersToNextTimer();
      turns++;
    }
    expect(turns).toBeGreaterThan(100);
    expect(done).toHaveBeenCalledWith(simulateRetirement(plan));
  });

  it('simulates only the last of quickly changing inputs, and nothing without one', async () => {
    const { result, rerender } = await renderHook(useRetirementSim, {
      initialProps: { ...plan, paths: 1 } as RetirementSimInput | null,
    });
    for (const paths of [2, 3]) {
      await act(() => jest.advanceTimersByTime(300));
      await rerender({ ...plan, paths });
      expect(result.current).toEqual({ result: null, running: true });
    }
    await act(() => jest.advanceTimersByTime(1000));
    expect(result.current).toEqual({ result: simulateRetirement({ ...plan, paths: 3 }), running: false });
    await rerender(null);
    expect(result.current).toEqual({ result: null, running: false });
  });
});
