/*
 * Drives the shared run of `runImport` and reads it through `useImportRun`, with `importRows`
 * mocked so that each test decides when an import ends. The run lives in the module, not in a
 * screen, so it outlasts a test: the first one has to clear its own before the second begins.
 */
import { act, renderHook } from '@testing-library/react-native';

import { forgetPerson } from '@/core/departure';
import { failed, type Outcome, succeeded } from '@/core/outcome';

import { importRows, type ImportResult } from './import-rows';
import { forgetEndedRun, runImport, useImportRun } from './import-run';

jest.mock('./import-rows', () => ({ importRows: jest.fn() }));

const wish = { file: { missing: [], rows: [], issues: [] }, separate: new Set(['Cash']), kept: new Map() };
const result = { imported: 2, skipped: 1, wallets: 1 };

/** An import that goes on until it is told how it ends. */
function holdImport() {
  const held = Promise.withResolvers<Outcome<ImportResult>>();
  // Good for one call: a run that gets past the guard without a new hold would get undefined and
  // throw at `.catch`.
  jest.mocked(importRows).mockReturnValueOnce(held.promise);
  return held.resolve;
}

test('one import runs at a time, and screens opened later see it with its choices until its end was seen', async () => {
  const end = holdImport();
  const reload = jest.fn(async () => {});
  const first = runImport('ann', wish, reload);
  expect(await runImport('ann', wish, reload)).toBeNull();
  // Changes nothing while the run is going, so the hook still finds it.
  forgetEndedRun();
  const { result: shown } = await renderHook(useImportRun);
  expect(shown.current).toMatchObject({ separate: wish.separate, result: null, error: null });

  await act(async () => {
    end(failed({ message: 'Network request failed' }));
    await first;
  });
  // A failed import reloads too, as some batches may be stored by then.
  expect(reload).toHaveBeenCalledTimes(1);
  expect(shown.current?.error).not.toBeNull();

  const endAgain = holdImport();
  await act(async () => {
    endAgain(succeeded(result));
    await runImport('ann', wish, reload);
  });
  expect(shown.current).toMatchObject({ result, error: null });
  await act(async () => forgetEndedRun());
  expect(shown.current).toBeNull();
});

test('an import ends with its person, and the next one can begin theirs', async () => {
  const end = holdImport();
  const reload = jest.fn(async () => {});
  const anns = runImport('ann', wish, reload);
  const { result: shown } = await renderHook(useImportRun);
  await act(async () => forgetPerson());
  expect(jest.mocked(importRows).mock.lastCall?.[2].aborted).toBe(true);

  const endBens = holdImport();
  // Wrapped in an object, because `act` would wait for a bare promise, and this one settles only
  // after `endBens`.
  const bens = await act(() => ({ ended: runImport('ben', wish, reload) }));
  await act(async () => {
    // Ann's late success meets her aborted signal, so it leaves Ben's run as it is.
    end(succeeded(result));
    expect(await anns).toBeNull();
  });
  expect(shown.current?.result).toBeNull();
  await act(async () => {
    endBens(succeeded(result));
    await bens.ended;
  });
  expect(shown.current?.result).toEqual(result);
  // Ben's only; Ann's run skipped it.
  expect(reload).toHaveBeenCalledTimes(1);
});
