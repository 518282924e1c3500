type Sensitivity = 'base' | 'accent' | 'case' | 'variant';

const collators = new Map<string, Intl.Collator>();

/** Orders names as a Vietnamese reader expects, whatever the interface language. */
export function compareText(
  a: string,
  b: string,
  locale = 'vi',
  sensitivity: Sensitivity = 'variant',
): number {
  const key = `${locale}/${sensitivity}`;
  let collator = collators.get(key);
  if (!collator) {
    collator = new Intl.Collator(locale, { sensitivity });
    collators.set(key, collator);
  }
  return collator.compare(a, b);
}

/** Orders ids, codes, dates and timestamps, whose text order is their order. */
export function compareCode(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0;
}

/** The value first, then the others as they stand. */
export function defaultFirst<T>(list: readonly T[], value: T): T[] {
  return list.includes(value) ? [value, ...list.filter((item) => item !== value)] : [...list];
}

/** The value first, then the others by the distance of their number from its own. */
export function closestFirst<T>(list: readonly T[], value: T, numberOf: (item: T) => number): T[] {
  if (!list.includes(value)) return [...list];
  const distance = (item: T) => Math.abs(numberOf(item) - numberOf(value));
  return [value, ...list.filter((item) => item !== value).sort((a, b) => distance(a) - distance(b))];
}
