// Of an empty list every figure is 0.

type Numbers = readonly number[] | Float64Array;

export function mean(values: Numbers): number {
  let sum = 0;
  for (const value of values) sum += value;
  return values.length > 0 ? sum / values.length : 0;
}

/** One value a share from 0 to 1, interpolated between the neighbouring ranks. */
export function percentiles(values: Numbers, shares: readonly number[]): number[] {
  if (values.length === 0) return shares.map(() => 0);
  const sorted = Float64Array.from(values).sort();
  return shares.map((share) => {
    const rank = Math.min(Math.max(share, 0), 1) * (sorted.length - 1);
    const low = sorted[Math.floor(rank)]!;
    const high = sorted[Math.ceil(rank)]!;
    return low + (high - low) * (rank - Math.floor(rank));
  });
}

export function shareWhere(values: Numbers, passes: (value: number) => boolean): number {
  let passed = 0;
  for (const value of values) if (passes(value)) passed++;
  return values.length > 0 ? passed / values.length : 0;
}
