// Writes src/goals/safe-rate-table.ts.
import { writeFileSync } from 'node:fs';

import { solveSafeRate } from '../src/goals/simulated-markets.ts';

const horizons = [5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60];
const returns = [0, 1, 2, 3, 4, 5, 6, 7, 8];
const volatilities = [0, 4, 8, 12, 16, 20, 24];

const table: number[] = [];
const placeOf = (h: number, r: number, v: number) => (h * returns.length + r) * volatilities.length + v;

// Random markets differ from entry to entry, yet a rate must never rise with a longer horizon, a lower
// return or a higher volatility. Each entry is therefore held to its neighbours, which are solved before it.
for (const [h, horizon] of horizons.entries()) {
  for (let r = returns.length - 1; r >= 0; r--) {
    for (const [v, volatility] of volatilities.entries()) {
      const bounds = [
        h > 0 ? table[placeOf(h - 1, r, v)] : undefined,
        r + 1 < returns.length ? table[placeOf(h, r + 1, v)] : undefined,
        v > 0 ? table[placeOf(h, r, v - 1)] : undefined,
      ].filter((rate) => rate !== undefined);
      const solved = solveSafeRate(horizon, returns[r]!, volatility);
      table[placeOf(h, r, v)] = Math.round(Math.min(solved, ...bounds) * 1000) / 1000;
    }
  }
  console.log(`${horizon} years`);
}

const rows = horizons.flatMap((horizon, h) => [
  `  // ${horizon} years`,
  ...returns.map((_, r) => `  ${table.slice(placeOf(h, r, 0), placeOf(h, r + 1, 0)).join(', ')},`),
]);

writeFileSync(
  new URL('../src/goals/safe-rate-table.ts', import.meta.url),
  `// Written by scripts/safe-rates.ts.

export const SAFE_RATE_HORIZONS = [${horizons.join(', ')}] as const;
export const SAFE_RATE_RETURNS = [${returns.join(', ')}] as const;
export const SAFE_RATE_VOLATILITIES = [${volatilities.join(', ')}] as const;

/** Safe withdrawal rates by years in retirement, then a row a real return, then a column a volatility. */
// prettier-ignore
export const SAFE_RATE_TABLE: readonly number[] = [
${rows.join('\n')}
];
`,
);
