import { useEffect, useState } from 'react';

import { type RetirementSimInput, type RetirementSimResult, simulationSteps } from './simulation';

/** How long the inputs have to stand still before the simulation starts, in milliseconds. */
const SIM_DEFER_MS = 400;
/** Leaves most of a frame's 16 ms to drawing and touches. */
const SLICE_MS = 4;

/** Calls `done` with the result, unless the returned function is called before. */
export function runInSlices<T>(steps: Iterator<void, T>, delay: number, done: (result: T) => void) {
  const slice = () => {
    const end = performance.now() + SLICE_MS;
    let step = steps.next();
    while (!step.done && performance.now() < end) step = steps.next();
    if (step.done) done(step.value);
    else timer = setTimeout(slice, 0);
  };
  let timer = setTimeout(slice, delay);
  return () => clearTimeout(timer);
}

/** The simulation of the latest input; while it runs the previous result stays. */
export function useRetirementSim(input: RetirementSimInput | null): {
  result: RetirementSimResult | null;
  running: boolean;
} {
  const [latest, setLatest] = useState<{ key: string; result: RetirementSimResult } | null>(null);
  const key = input && JSON.stringify(input);

  useEffect(() => {
    if (key === null) return;
    const settled: RetirementSimInput = JSON.parse(key);
    return runInSlices(simulationSteps(settled), SIM_DEFER_MS, (result) => setLatest({ key, result }));
  }, [key]);

  if (key === null) return { result: null, running: false };
  return { result: latest?.result ?? null, running: latest?.key !== key };
}
