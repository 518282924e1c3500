import { realReturnOf } from './retirement';
import { gbmParams, mulberry32, normalSampler, seedFrom, STEPS_PER_YEAR } from './simulated-markets';
import { mean, percentiles, shareWhere } from './statistics';

export const DEFAULT_PATHS = 1000;
/** Percent a year, in the order in which forms offer them. */
export const VOLATILITY_PRESETS = { cautious: 6, balanced: 12, aggressive: 20 } as const;
export const DEFAULT_VOLATILITY = VOLATILITY_PRESETS.balanced;
export const DEFAULT_LIFE_EXPECTANCY = 85;
export const DEFAULT_RETIRE_AGE = 60;
/** A person already retired is planned for at least this much longer. */
const RETIRED_MIN_HORIZON_YEARS = 10;
export const MAX_AGE = 120;

/** The months after retiring whose markets decide most. */
const EARLY_MONTHS = 120;

type VolatilityPreset = keyof typeof VOLATILITY_PRESETS;

export function volatilityPresetOf(volatility: number | null | undefined): VolatilityPreset | null {
  const names = Object.keys(VOLATILITY_PRESETS) as VolatilityPreset[];
  return names.find((name) => VOLATILITY_PRESETS[name] === volatility) ?? null;
}

export function lifeExpectancyForRetired(age: number): number {
  return Math.max(DEFAULT_LIFE_EXPECTANCY, Math.round(age) + RETIRED_MIN_HORIZON_YEARS);
}

/** How long the money has to last for somebody of this age, who may have outlived the plan. */
export function lifeExpectancyAt(age: number, planned: number | null): number {
  return planned !== null && planned > age ? planned : lifeExpectancyForRetired(age);
}

/** Ages are whole years, rates percent a year, amounts in today's money. */
export type RetirementSimInput = {
  currentAge: number;
  retireAge: number;
  lifeExpectancy: number;
  /** Until retirement; without them the whole years between the ages count. */
  savingMonths?: number;
  monthlySpending: number;
  currentSavings: number;
  /** Until retirement. */
  monthlyContribution: number;
  nominalReturn: number;
  /** Null: as while saving. */
  retirementReturn?: number | null;
  inflation: number;
  volatility: number | null;
  paths?: number;
  /** Gives equal plans markets of their own. */
  seedKey?: string;
};

/** Percentiles of the wealth at an age. */
export type AgeBand = { age: number; p10: number; p25: number; p50: number; p75: number; p90: number };

/** Average yearly market returns after inflation, of the paths that kept money and of those that ran out. */
type SequenceRisk = {
  earlyReturnSuccess: number;
  earlyReturnFailure: number;
  lifetimeReturnSuccess: number;
  lifetimeReturnFailure: number;
  /** Both groups have paths, and years after the early ones. */
  comparable: boolean;
};

export type RetirementSimResult =
  | { ok: false; reason: 'noSpending' | 'invalidAge' | 'noRetirementYears' }
  | {
      ok: true;
      /** The share of paths that still hold money at the life expectancy. */
      successRate: number;
      corpusAtRetirement: { p10: number; p50: number; p90: number };
      bands: AgeBand[];
      /** When the unluckiest tenth of all paths has run out; null when fewer do. */
      ruinAge: { p10: number | null };
      sequenceRisk: SequenceRisk;
      paths: number;
    };

function refusalOf(input: RetirementSimInput): (RetirementSimResult & { ok: false }) | null {
  const { currentAge, retireAge, lifeExpectancy } = input;
  if (!(input.monthlySpending > 0)) return { ok: false, reason: 'noSpending' };
  if (!(retireAge >= currentAge && currentAge >= 0 && retireAge <= MAX_AGE))
    return { ok: false, reason: 'invalidAge' };
  if (!(lifeExpectancy > retireAge && lifeExpectancy <= MAX_AGE))
    return { ok: false, reason: 'noRetirementYears' };
  return null;
}

/** The simulation in steps of well under a frame each; between two of them other work may run. */
export function* simulationSteps(input: RetirementSimInput): Generator<void, RetirementSimResult, void> {
  const refusal = refusalOf(input);
  if (refusal) return refusal;

  const { currentAge, retireAge, lifeExpectancy, monthlySpending, nominalReturn, inflation, volatility } =
    input;
  const paths = Math.max(1, Math.floor(input.paths ?? DEFAULT_PATHS));
  const savingYears = retireAge - currentAge;
  const years = lifeExpectancy - currentAge;
  const savingMonths = input.savingMonths ?? savingYears * STEPS_PER_YEAR;
  const drawingMonths = (lifeExpectancy - retireAge) * STEPS_PER_YEAR;
  const months = savingMonths + drawingMonths;
  const earlyMonths = Math.min(EARLY_MONTHS, drawingMonths);

  const retirementReturn = input.retirementReturn ?? nominalReturn;
  const marketOf = (nominal: number) =>
    gbmParams(realReturnOf(nominal, inflation), volatility ?? 0, STEPS_PER_YEAR);
  const saving = marketOf(nominalReturn);
  const drawing = marketOf(retirementReturn);
  const startCapital = Math.max(input.currentSavings, 0);
  const contribution = Math.max(input.monthlyContribution, 0);

  const seedText = [
    input.seedKey ?? 'lorimel',
    currentAge,
    retireAge,
    lifeExpectancy,
    monthlySpending,
    startCapital,
    contribution,
    nominalReturn,
    retirementReturn,
    inflation,
    volatility,
    paths,
  ].join('|');
  const normal = normalSampler(mulberry32(seedFrom(seedText)));

  // A row of all paths for each year, so that one year is sorted without gathering it first. Years are counted from the
  // month of retirement, only the first row is of today.
  const wealthByYear = Array.from({ length: years + 1 }, () => new Float64Array(paths));
  const corpus = new Float64Array(paths).fill(startCapital);
  /** Counted from retirement; 0 for a path that never runs out. */
  const ruinMonth = new Int32Array(paths);
  const earlyLog = new Float64Array(paths);
  const lifetimeLog = new Float64Array(paths);

  /** Every path draws one number a month, also when it has run out. */
  function runPath(path: number) {
    let wealth = startCapital;
    wealthByYear[0]![path] = wealth;
    for (let month = 1; month <= months; month++) {
      const retiredMonth = month - savingMonths;
      const { drift, diffusion } = retiredMonth > 0 ? drawing : saving;
      const logReturn = drift + diffusion * normal();
      if (wealth > 0) wealth *= Math.exp(logReturn);
      if (retiredMonth > 0) {
        lifetimeLog[path]! += logReturn;
        if (retiredMonth <= earlyMonths) earlyLog[path]! += logReturn;
        wealth -= monthlySpending;
        if (wealth <= 0) {
          wealth = 0;
          ruinMonth[path] ||= retiredMonth;
        }
      } else {
        wealth += contribution;
      }
      if (retiredMonth === 0) corpus[path] = wealth;
      const year = savingYears + retiredMonth / STEPS_PER_YEAR;
      if (year > 0 && Number.isInteger(year)) wealthByYear[year]![path] = wealth;
    }
  }

  for (let path = 0; path < paths; path++) {
    runPath(path);
    yield;
  }

  const bands: AgeBand[] = [];
  for (const [year, wealth] of wealthByYear.entries()) {
    const [p10 = 0, p25 = 0, p50 = 0, p75 = 0, p90 = 0] = percentiles(wealth, [0.1, 0.25, 0.5, 0.75, 0.9]);
    bands.push({ age: currentAge + year, p10, p25, p50, p75, p90 });
    yield;
  }

  const [p10 = 0, p50 = 0, p90 = 0] = percentiles(corpus, [0.1, 0.5, 0.9]);
  const ruinMonths = ruinMonth.filter((month) => month > 0).sort();
  const tenth = ruinMonths[Math.floor(0.1 * (paths - 1))];

  const finalWealth = wealthByYear.at(-1)!;
  const meanReturn = (logs: Float64Array, spanMonths: number, survived: boolean) =>
    mean(
      logs
        .filter((_, path) => finalWealth[path]! > 0 === survived)
        .map((log) => (Math.exp((log / spanMonths) * STEPS_PER_YEAR) - 1) * 100),
    );
  const successRate = shareWhere(finalWealth, (wealth) => wealth > 0);

  return {
    ok: true,
    successRate,
    corpusAtRetirement: { p10, p50, p90 },
    bands,
    ruinAge: { p10: tenth === undefined ? null : retireAge + tenth / STEPS_PER_YEAR },
    sequenceRisk: {
      earlyReturnSuccess: meanReturn(earlyLog, earlyMonths, true),
      earlyReturnFailure: meanReturn(earlyLog, earlyMonths, false),
      lifetimeReturnSuccess: meanReturn(lifetimeLog, drawingMonths, true),
      lifetimeReturnFailure: meanReturn(lifetimeLog, drawingMonths, false),
      comparable: successRate > 0 && successRate < 1 && drawingMonths > earlyMonths,
    },
    paths,
  };
}

/** Tests a retirement plan against many simulated markets; the same plan always meets the same ones. */
export function simulateRetirement(input: RetirementSimInput): RetirementSimResult {
  const steps = simulationSteps(input);
  for (;;) {
    const step = steps.next();
    if (step.done) return step.value;
  }
}
