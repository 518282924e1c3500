import { exact } from '@/core/exact';
import { roundDown } from '@/core/number-format';

import { emergencyTargetOf } from './goal-progress';

/** The emergency fund comes with the household, so the new-goal wizard has no template of this id. */
export const EMERGENCY_TEMPLATE_ID = 'emergency';

/** Months of expenses that an emergency fund may aim for. */
export const COVERAGE_CHOICES = [3, 6, 12] as const;

type EmergencyFundInput = {
  monthlyExpense: number;
  targetMonths: number;
  fundValue: number;
  /** What could be turned into money quickly besides the fund. */
  otherLiquid?: number;
};

type EmergencyFundResult =
  | { ok: false; reason: 'noExpense' }
  | {
      ok: true;
      target: number;
      gap: number;
      /** In tenths, like those below: 5.96 months are not yet 6. */
      coveredMonths: number;
      /** Covered by the fund and the other liquid assets together. */
      mobilisableMonths: number;
      /** 0 to 100. */
      progressPct: number;
      verdict: 'reached' | 'partial' | 'none';
    };

export function computeEmergencyFund({
  monthlyExpense,
  targetMonths,
  fundValue,
  otherLiquid = 0,
}: EmergencyFundInput): EmergencyFundResult {
  if (!(monthlyExpense > 0)) return { ok: false, reason: 'noExpense' };
  const target = emergencyTargetOf(monthlyExpense, targetMonths);
  const fund = Math.max(fundValue, 0);
  const gap = Math.max(0, exact(target - fund));
  const coveredMonths = roundDown(fund / monthlyExpense, 1);
  return {
    ok: true,
    target,
    gap,
    coveredMonths,
    mobilisableMonths: roundDown((fund + Math.max(otherLiquid, 0)) / monthlyExpense, 1),
    progressPct: target === 0 ? 100 : Math.min(100, (fund / target) * 100),
    verdict: gap === 0 ? 'reached' : coveredMonths < 1 ? 'none' : 'partial',
  };
}
