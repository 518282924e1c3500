import { idleExpired, parseStamp, shouldWriteStamp } from './idle';

it('reads only a sound stamp', () => {
  expect(['0', '-5', 'abc', '', null, 'Infinity', '1700000000000'].map(parseStamp)).toEqual([
    ...Array(6).fill(null),
    1_700_000_000_000,
  ]);
});

it('ends the session exactly after an hour', () => {
  const hour = 3_600_000;
  expect([idleExpired(null, hour), idleExpired(1, hour), idleExpired(1, hour + 1)]).toEqual([
    false,
    false,
    true,
  ]);
});

it('writes the stamp at most every half minute, and after the clock went back', () => {
  const cases: [number | null, number][] = [
    [null, 5],
    [100, 30_099],
    [100, 30_100],
    [100, 99],
  ];
  expect(cases.map(([written, now]) => shouldWriteStamp(written, now))).toEqual([true, false, true, true]);
});
