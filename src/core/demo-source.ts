import type { Household } from './household';

let source: (() => Household) | undefined;

/** The demo household is built from rules of several features; it names itself here once. */
export function provideDemo(makeHousehold: () => Household) {
  source = makeHousehold;
}

export function demoHousehold(): Household {
  if (!source) throw new Error('No demo household was provided.');
  return source();
}
