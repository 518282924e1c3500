import { useApp } from '@/core/app-state';

/** In place of what has not been read: the line stays free while it may still come, after a failure it is a dash. */
export const unknownLine = (error: unknown) => (error === null ? '\u00a0' : '—');

/** What the household says, once it has been read. */
export function useKnownLine(): (line: string) => string {
  const { householdKnown, error } = useApp();
  return (line) => (householdKnown ? line : unknownLine(error));
}
