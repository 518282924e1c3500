import { useApp } from '@/core/app-state';

export type SettlingFacts = {
  /** The record being edited is present. */
  found: boolean;
  canWrite: boolean;
  dataLoading: boolean;
  /** The person is known, their role not yet. */
  roleSettling: boolean;
};

/** Whether it is too early to tell that a record is missing or closed to the person. */
export function editFormSettling({ found, canWrite, dataLoading, roleSettling }: SettlingFacts): boolean {
  return !(found && canWrite) && (dataLoading || roleSettling);
}

export function useEditFormSettling(found: boolean, level: 'write' | 'manage' = 'write'): boolean {
  const { dataLoading, me, myRole, canWrite, canManage } = useApp();
  return editFormSettling({
    found,
    canWrite: level === 'manage' ? canManage : canWrite,
    dataLoading,
    roleSettling: me !== null && !myRole,
  });
}
