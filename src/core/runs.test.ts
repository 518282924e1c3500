import { coalesceRefresh, coalesceRuns, createInflight } from './runs';

/** A run that waits until it is told to end. */
function heldRuns() {
  const runs: { quiet?: boolean; end: () => void; fail: (error: Error) => void }[] = [];
  const run = (quiet?: boolean) =>
    new Promise<void>((end, fail) => {
      runs.push({ quiet, end, fail });
    });
  return { runs, run };
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 0));

test('calls during a run cause one more, loud when one of them was', async () => {
  const { runs, run } = heldRuns();
  const refresh = coalesceRefresh(run);
  const done: string[] = [];
  const ask = (name: string, quiet: boolean) => void refresh({ quiet }).then(() => done.push(name));
  ask('first', true);
  ask('a', false);
  ask('b', true);
  ask('c', false);
  runs[0]?.end();
  await settled();
  expect(done).toEqual([]);
  runs[1]?.end();
  await settled();
  expect(runs.map(({ quiet }) => quiet)).toEqual([true, false]);
  expect(done).toEqual(['first', 'a', 'b', 'c']);

  ask('later', false);
  ask('quiet', true);
  runs[2]?.end();
  await settled();
  expect(runs.slice(2).map(({ quiet }) => quiet)).toEqual([false, true]);
});

test('a call at the very moment a run ends is not lost', async () => {
  const { runs, run } = heldRuns();
  const reload = coalesceRuns(run);
  const first = reload();
  runs[0]?.end();
  await first.then(() => void reload());
  expect(runs).toHaveLength(2);
});

test('a failed run reaches everybody who waits, and the next call starts anew', async () => {
  const { runs, run } = heldRuns();
  const reload = coalesceRuns(run);
  const waiting = [reload(), reload()];
  runs[0]?.fail(new Error('no'));
  for (const result of await Promise.allSettled(waiting)) expect(result.status).toBe('rejected');
  void reload();
  expect(runs).toHaveLength(2);

  const broken = coalesceRuns(() => {
    throw new Error('at once');
  });
  await expect(broken()).rejects.toThrow('at once');
  await expect(broken()).rejects.toThrow('at once');
});

test('one call is shared while it runs, for the same object and date', async () => {
  const share = createInflight<number>();
  const [home, other] = [{}, {}];
  const make = jest.fn(async () => 1);
  const first = share(home, '2025-01-31', make);
  expect(share(home, '2025-01-31', make)).toBe(first);
  expect(share(other, '2025-01-31', make)).not.toBe(first);
  await first;
  await settled();
  await share(other, '2025-01-31', make);
  expect(make).toHaveBeenCalledTimes(3);
});
