/** Names that are the same for the ledger have the same key. */
export function nameKey(name: string): string {
  return name.normalize('NFC').trim().toLowerCase();
}

/** The name itself or, where that is taken, the first free one with an ending: `endingOf` gives those to try, from 1 on. */
export function freeName(
  name: string,
  taken: ReadonlySet<string>,
  longest: number,
  endingOf: (attempt: number) => string,
): string {
  let free = name;
  for (let attempt = 1; taken.has(nameKey(free)); attempt += 1) {
    const ending = endingOf(attempt);
    const kept = name.slice(0, longest - ending.length).replace(/\p{Surrogate}$/u, ''); // Half an emoji can't be stored.
    free = kept.trim() + ending;
  }
  return free;
}
