import type { Outcome } from '@/core/outcome';
import type { TextKey } from '@/i18n/text';
import { useWrite } from '@/ui/write';

type Ending<T> = { done?: string; then?: (data: T) => void; failure?: TextKey };

/**
 * `useWrite` for the goal writes of the app state, which change the lists held by themselves: nothing is read anew. What
 * they send stands in src/core/goal-writes.ts.
 */
export function useGoalWrite() {
  const { busy, write } = useWrite();
  return {
    busy,
    write: <T>(send: () => Promise<Outcome<T>>, ending: Ending<T>) =>
      write(send, { refresh: async () => {}, failure: 'goals.saveFailed', ...ending }),
  };
}
