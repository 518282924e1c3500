type Refresh = (options?: { quiet?: boolean }) => Promise<void>;

/**
 * Lets one run go at a time. Calls during a run share it and cause one more pass, however many they
 * are; that pass is quiet when all of them were. Everybody's promise settles after the last pass.
 */
export function coalesceRefresh(load: (quiet: boolean) => Promise<void>): Refresh {
  // A load that throws at once must not end the passes before `task` holds them.
  const run = async (quiet: boolean) => load(quiet);
  let task: Promise<void> | undefined;
  let again = false;
  let loud = false;

  async function passes() {
    try {
      do {
        again = false;
        const quiet = !loud;
        loud = false;
        await run(quiet);
      } while (again);
    } finally {
      // In the same step as the last look at `again`, so that no call falls in between.
      task = undefined;
    }
  }

  return ({ quiet = false } = {}) => {
    loud ||= !quiet;
    again = true;
    task ??= passes();
    return task;
  };
}

/** The same without loud and quiet. */
export function coalesceRuns(run: () => Promise<void>): () => Promise<void> {
  const refresh = coalesceRefresh(run);
  return () => refresh({ quiet: true });
}

/** Shares one running call between all who ask for the same key (the same object) and sub. */
export function createInflight<T>() {
  let slot: { key: object; sub: string; result: Promise<T> } | undefined;
  return (key: object, sub: string, make: () => T | Promise<T>): Promise<T> => {
    if (slot?.key === key && slot.sub === sub) return slot.result;
    const held = { key, sub, result: (async () => make())() };
    slot = held;
    const empty = () => {
      if (slot === held) slot = undefined;
    };
    held.result.then(empty, empty);
    return held.result;
  };
}

/** Does one piece of work after another, in the order they were asked for; a failure stops only its own. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => Promise<T>): Promise<T> => {
    const result = last.then(work);
    last = result.catch(() => {});
    return result;
  };
}
