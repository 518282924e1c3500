import { keep } from './unchanged';

/**
 * The fields whose value the person changed since their form opened. Only these are sent: the others may have been
 * changed by somebody else meanwhile.
 */
export function changedFields<T extends object>(opened: T, typed: T): Partial<T> {
  const changed: Partial<T> = { ...typed };
  for (const name in changed)
    if (keep<unknown>(opened[name], typed[name]) === opened[name]) delete changed[name];
  return changed;
}
