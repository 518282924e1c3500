/** Finished texts and numbers, inserted as they come. */
export type TextValues = Record<string, string | number>;

const place = /\{\{(\w+)(?::([^{}|]*)\|([^{}]*))?\}\}/g;

/**
 * Puts the values into a text: "{{count}}" is the value itself, "{{count:entry|entries}}" is "entry" where it is one
 * and "entries" otherwise.
 */
export function fillIn(text: string, values: TextValues): string {
  return text.replace(place, (_, name: string, one?: string, others = '') => {
    const value = String(values[name] ?? '');
    if (one === undefined) return value;
    return value === '1' ? one : others;
  });
}
