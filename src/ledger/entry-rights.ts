import { useApp } from '@/core/app-state';
import type { AppValue } from '@/core/app-value';

import { useLedgerLock } from './ledger-lock';

/** What decides on the person's rights on entries of the wealth ledger. */
export type LedgerRights = Pick<
  AppValue,
  'assets' | 'canEditEntry' | 'canManage' | 'canWrite' | 'liabilities' | 'members'
> & { isLocked: (date: string) => boolean };

export function useLedgerRights(): LedgerRights {
  const { assets, canEditEntry, canManage, canWrite, liabilities, members } = useApp();
  const { isLocked } = useLedgerLock();
  return { assets, canEditEntry, canManage, canWrite, liabilities, members, isLocked };
}

/**
 * An entry with another half in the wallet of somebody who may by now only look at this ledger: they can no longer change
 * it, so managers delete it for them.
 */
export function isLeftToManagers(
  { created_by: recorder }: { created_by: string | null },
  link: { mine: boolean } | null,
  { canManage, members }: Pick<LedgerRights, 'canManage' | 'members'>,
): boolean {
  return (
    canManage &&
    link !== null &&
    !link.mine &&
    members.some(({ user_id: user, family_role: role }) => user === recorder && role === 'viewer')
  );
}
