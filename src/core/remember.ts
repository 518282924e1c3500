/** Computes again only when an argument has changed, so that results keep their identity. */
export function remember<A extends readonly unknown[], R>(make: (...args: A) => R): (...args: A) => R {
  let last: { args: A; result: R } | undefined;
  return (...args) => {
    if (!last || args.some((value, index) => !Object.is(value, last?.args[index])))
      last = { args, result: make(...args) };
    return last.result;
  };
}

/** A note for each entry held: with fewer, a walk through all of them would find none known. */
const MOST_TEXTS = 20_000;

/** Computes once for each text, as lists ask of the same notes and names again and again. */
export function rememberEach<R>(make: (text: string) => R): (text: string) => R {
  const results = new Map<string, R>();
  return (text) => {
    const known = results.get(text);
    if (known !== undefined) return known;
    const result = make(text);
    if (results.size >= MOST_TEXTS) results.clear();
    results.set(text, result);
    return result;
  };
}
