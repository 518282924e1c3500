import { type Read, useRead } from '@/core/read';
import { useHf } from '@/spending/hf-provider';
import { fetchBudgets } from '@/spending/planning-requests';
import type { Budget } from '@/spending/records';

/** The person's budgets, which a conversion or an erasure changes together with the entries. */
export function useBudgets(): Read<readonly Budget[]> {
  const { txnWindow } = useHf();
  return useRead('budgets', fetchBudgets, undefined, txnWindow);
}
