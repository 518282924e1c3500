import { useRouter } from 'expo-router';

import { useApp } from '@/core/app-state';

import { setLastSpace, SPACE_HOME, type Space } from './last-space';
import { startSpaceWelcome } from './space-welcome';

let begun: number | null = null;

/** The amount, or 0, of an entry that was begun in the household's books and goes on in the spending ledger. */
export const begunEntry = () => begun;

export function beginEntry(amount: number | null) {
  begun = amount;
}

/** Leads to the first screen of a space, which the app opens in from then on. */
export function useSpaceChange(): (space: Space) => void {
  const router = useRouter();
  const { session } = useApp();
  return (space) => {
    void setLastSpace(session?.user.id, space);
    startSpaceWelcome(space, () => router.replace(SPACE_HOME[space]));
  };
}
