/**
 * Sorts a copy and takes the middle item, the upper one of an even count; nothing gives 0.
 */
export const medianOf = (values: readonly number[]) =>
  values.toSorted((a, b) => a - b)[values.length >> 1] ?? 0;

/** In milliseconds, of forty runs. */
export const medianTime = (run: () => void) =>
  medianOf(
    Array.from({ length: 40 }, () => {
      const start = performance.now();
      run();
      return performance.now() - start;
    }),
  );
