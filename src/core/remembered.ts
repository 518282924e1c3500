const limit = 5000;

/** A function of a text that is reckoned once for each, as lists ask it of the same notes and names again and again. */
export function remembered<Result>(reckon: (text: string) => Result): (text: string) => Result {
  const results = new Map<string, Result>();
  return (text) => {
    const known = results.get(text);
    if (known !== undefined) return known;
    const result = reckon(text);
    if (results.size >= limit) results.clear();
    results.set(text, result);
    return result;
  };
}
