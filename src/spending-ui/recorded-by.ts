import { useApp } from '@/core/app-state';
import type { Txn } from '@/spending/records';

/** Who recorded an entry, when it was somebody else who is still in the household. */
export function useRecordedBy(): (txn: Txn) => string | undefined {
  const { session, members } = useApp();
  return ({ owner_id: author, inherited }) =>
    author === session?.user.id || inherited
      ? undefined
      : members.find(({ user_id }) => user_id === author)?.name;
}
