// Random markets that replay exactly from a seed. Rates are percent a year.
// The script that computes the safe rates runs this file as it stands, so it imports nothing.

export const STEPS_PER_YEAR = 12;
/** The share of markets that a safe withdrawal has to survive. */
export const SAFE_SUCCESS = 0.9;
export const SAFE_RATE_MIN = 0.5;
const SAFE_RATE_MAX = 15;

/** FNV-1a over the text's code units. */
export function seedFrom(text: string): number {
  let hash = 2_166_136_261;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16_777_619);
  return hash >>> 0;
}

/** Gives numbers from 0 up to 1, each as likely as any other. */
export function mulberry32(seed: number): () => number {
  let state = seed | 0;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** Gives standard normal numbers by the polar method, which makes them in pairs. */
export function normalSampler(uniform: () => number): () => number {
  let spare: number | null = null;
  return () => {
    if (spare !== null) {
      const kept = spare;
      spare = null;
      return kept;
    }
    let u: number, v: number, s: number;
    do {
      u = 2 * uniform() - 1;
      v = 2 * uniform() - 1;
      s = u * u + v * v;
    } while (s >= 1 || s === 0);
    const scale = Math.sqrt((-2 * Math.log(s)) / s);
    spare = v * scale;
    return u * scale;
  };
}

/** A step multiplies wealth by e^(drift + diffusion × z); the median year then earns the expected return. */
export function gbmParams(yearlyReturn: number, volatility: number, stepsPerYear: number) {
  const growth = 1 + yearlyReturn / 100;
  return {
    drift: growth > 0 ? Math.log(growth) / stepsPerYear : Number.NEGATIVE_INFINITY,
    diffusion: Math.max(volatility, 0) / 100 / Math.sqrt(stepsPerYear),
  };
}

type SolverOptions = { paths?: number; steps?: number; success?: number };

/**
 * The highest yearly withdrawal, in percent of the starting capital, that enough simulated markets survive.
 * Too slow for a screen: the app reads the stored table instead.
 */
export function solveSafeRate(
  horizonYears: number,
  realReturn: number,
  volatility: number,
  { paths = 1500, steps = 12, success = SAFE_SUCCESS }: SolverOptions = {},
): number {
  const pathCount = Math.max(1, Math.floor(paths));
  const months = Math.round(horizonYears * STEPS_PER_YEAR);
  const { drift, diffusion } = gbmParams(realReturn, volatility, STEPS_PER_YEAR);
  const normal = normalSampler(mulberry32(seedFrom(`swr|${horizonYears}|${realReturn}|${volatility}`)));
  // Every rate meets the same months in the same order, so their growth is computed once.
  const growth = new Float64Array(pathCount * months).map(() => Math.exp(drift + diffusion * normal()));

  const passes = (rate: number) => {
    const withdrawal = rate / 100 / STEPS_PER_YEAR;
    let drawn = 0;
    let survivors = 0;
    for (let path = 0; path < pathCount; path++) {
      let wealth = 1;
      // A path that has run out draws no more; the next one goes on from there.
      for (let month = 0; month < months && wealth > 0; month++)
        wealth = wealth * growth[drawn++]! - withdrawal;
      if (wealth > 0) survivors++;
    }
    return survivors / pathCount >= success;
  };

  if (!passes(SAFE_RATE_MIN)) return SAFE_RATE_MIN;
  if (passes(SAFE_RATE_MAX)) return SAFE_RATE_MAX;
  let [low, high] = [SAFE_RATE_MIN, SAFE_RATE_MAX];
  for (let step = 0; step < Math.max(1, Math.floor(steps)); step++) {
    const middle = (low + high) / 2;
    if (passes(middle)) low = middle;
    else high = middle;
  }
  return low;
}
