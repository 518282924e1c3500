import { useSyncExternalStore } from 'react';

import { onDeparture } from '@/core/departure';
import { createListeners } from '@/core/listeners';
import { type BackendError, failed, type Outcome } from '@/core/outcome';

import { importRows, type ImportResult, type ImportWish } from './import-rows';
import type { MlParseResult } from './money-lover-file';

/** What was imported last, with the file and the choices, so that a screen opened later can go on from there. */
export type ImportRun = Omit<ImportWish, 'rows'> & {
  file: MlParseResult;
  /** How many entries are stored; of 0 while it is not known of how many. */
  saved: number;
  total: number;
  /** Both are null while it runs. */
  result: ImportResult | null;
  error: BackendError | null;
};

// A run belongs to no screen: leaving it stops nothing, and a second run beside it would store everything twice.
let run: ImportRun | null = null;
let running: AbortController | null = null;
const { subscribe, notify } = createListeners();

function show(next: ImportRun | null) {
  run = next;
  notify();
}

onDeparture(() => {
  running?.abort();
  running = null;
  show(null);
});

const current = () => run;

export function useImportRun(): ImportRun | null {
  return useSyncExternalStore(subscribe, current, current);
}

/** Once a run has ended and the person has seen how. */
export function forgetEndedRun() {
  if (!running) show(null);
}

/**
 * Imports a file; `reload` brings the ledger up to date before the end shows. Null when another import is running or the
 * person has left.
 */
export async function runImport(
  me: string,
  { file, separate, kept }: Pick<ImportRun, 'file' | 'separate' | 'kept'>,
  reload: () => Promise<void>,
): Promise<Outcome<ImportResult> | null> {
  if (running) return null;
  const control = new AbortController();
  const { signal } = control;
  running = control;
  const shown = { file, separate, kept, saved: 0, total: 0, result: null, error: null };
  show(shown);

  const onProgress = (saved: number, total: number) => {
    if (!signal.aborted) show({ ...shown, saved, total });
  };
  // Texts that have to be loaded can fail to come.
  const outcome = await importRows(me, { rows: file.rows, separate, kept }, signal, onProgress).catch(
    (cause: unknown) => failed({ message: String(cause) }),
  );
  if (!signal.aborted) await reload();
  if (signal.aborted) return null;
  running = null;
  show({ ...shown, result: outcome.data, error: outcome.error });
  return outcome;
}
