import { asset } from '@/core/jest-rows';

import { seemsMistyped } from './asset-figures';

test.each([
  ['a zero too many', 500, 50, {}, true],
  ['one too many in gold, which has moved a little since', 1600, 162, {}, true],
  ['six too few', 50, 50_000_000, {}, true],
  ['as it was typed', 50, 50, {}, false],
  ['a market that fell by half', 100, 50, {}, false],
  ['one that fell by nine tenths in a year', 100, 10, { created_at: '2024-03-01T00:00:00Z' }, false],
  ['land bought long ago', 300, 3000, { start_date: '2012-05-01' }, false],
  ['land bought long ago, and a zero too many', 30_000, 3000, { start_date: '2012-05-01' }, true],
  ['all of it sold', 500, 0, {}, false],
])('%s: %d put in, worth %d', (_name, principal, value, more, mistyped) => {
  const added = { created_at: '2025-02-20T00:00:00Z', start_date: '2025-02-20' };
  expect(seemsMistyped(asset('it', value, { principal, ...added, ...more }), '2025-03-09')).toBe(mistyped);
});
