import { POLICY_VERSION } from '@/core/settings';

/** The day in a policy version such as "policy-2026-11-29b", as "YYYY-MM-DD". */
export function policyDateOf(version: string = POLICY_VERSION): string | null {
  return /^policy-(\d{4}-\d{2}-\d{2})[a-z]?$/.exec(version)?.[1] ?? null;
}
