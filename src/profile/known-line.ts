import { useApp } from '@/core/app-state';

/** What the household says, once it has been read: before that the line stays free, after a failure it is a dash. */
export function useKnownLine(): (line: string) => string {
  const { householdKnown, error } = useApp();
  const instead = error === null ? '\u00a0' : '—';
  return (line) => (householdKnown ? line : instead);
}
