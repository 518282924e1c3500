import { isCalendarDate } from '@/core/dates';
import { DEFAULT_EXPECTED_RETURN } from '@/core/goal-writes';
import type { NumberFormat } from '@/core/number-format';
import type { Goal, GoalInput, RetirementPlan } from '@/core/records';
import { today } from '@/core/today';
import { moneyInputFromNumber, moneyInputToNumber, parsePercentInput, plain } from '@/core/typed-numbers';
import type { TextKey } from '@/i18n/text';
import type { ImageChoice } from '@/ui/image-choice';

import { isRetiredNow, monthAfter, retirementAgeNow, retirementDateFor } from '../goal-dates';
import { emergencyTargetOf } from '../goal-progress';
import { DEFAULT_INFLATION, retirementCorpusOf, safeRateForPlan } from '../retirement';
import {
  DEFAULT_LIFE_EXPECTANCY,
  DEFAULT_RETIRE_AGE,
  DEFAULT_VOLATILITY,
  lifeExpectancyAt,
  lifeExpectancyForRetired,
  MAX_AGE,
} from '../simulation';

/** What the forms of a goal hold; amounts, ages and rates as typed. */
export type GoalForm = {
  name: string;
  /** Null: the whole household. */
  ownerId: string | null;
  art: ImageChoice;
  startDate: string;
  contribution: string;
  expectedReturn: string;
  inflation: string;
  todayMoney: boolean;

  amount: string;
  /** A retirement's date follows from the ages. */
  targetDate: string;

  monthlyExpense: string;
  coverageMonths: number;

  spending: string;
  currentAge: string;
  retireAge: string;
  retired: boolean;
  lifeExpectancy: string;
  volatility: string;
  /** Blank: as while saving. */
  retirementReturn: string;
};

export function newGoalForm(): GoalForm {
  const now = today();
  const year = Number(now.slice(0, 4)) + 3;
  const sameDay = year + now.slice(4);
  return {
    name: '',
    ownerId: null,
    art: { kind: 'default' },
    startDate: now,
    contribution: '',
    expectedReturn: String(DEFAULT_EXPECTED_RETURN),
    inflation: String(DEFAULT_INFLATION),
    todayMoney: true,
    amount: '',
    targetDate: isCalendarDate(sameDay) ? sameDay : `${year}-03-01`,
    monthlyExpense: '',
    coverageMonths: 6,
    spending: '',
    currentAge: '',
    retireAge: '',
    retired: false,
    lifeExpectancy: '',
    volatility: String(DEFAULT_VOLATILITY),
    retirementReturn: '',
  };
}

/** The form of a stored goal. `shownName` is what the app calls it. */
export function goalFormOf(
  goal: Goal,
  plan: RetirementPlan | null,
  shownName: string,
  decimals: number,
  numUpTo: NumberFormat['numUpTo'],
): GoalForm {
  const rate = (value: number | null | undefined, blank: string) =>
    value == null ? blank : numUpTo(value, 4);
  return {
    name: shownName,
    ownerId: goal.owner_id,
    art: goal.illustration_id ? { kind: 'preset', id: goal.illustration_id } : { kind: 'default' },
    startDate: goal.start_date ?? '',
    contribution: moneyInputFromNumber(goal.monthly_contribution, decimals),
    expectedReturn: rate(goal.expected_return, ''),
    inflation: rate(goal.inflation, String(DEFAULT_INFLATION)),
    todayMoney: goal.target_in_today_money ?? true,
    amount: moneyInputFromNumber(goal.target_amount, decimals),
    targetDate: goal.target_date,
    monthlyExpense: moneyInputFromNumber(goal.ef_monthly_expense, decimals),
    coverageMonths: goal.ef_target_months ?? 6,
    spending: moneyInputFromNumber(plan?.monthly_spending, decimals),
    currentAge: plan ? String(retirementAgeNow(plan.retire_age, goal.target_date)) : '',
    retireAge: plan ? String(plan.retire_age) : '',
    retired: isRetiredNow(goal.target_date),
    lifeExpectancy: String(plan?.life_expectancy ?? DEFAULT_LIFE_EXPECTANCY),
    volatility: rate(plan?.volatility, String(DEFAULT_VOLATILITY)),
    retirementReturn: rate(plan?.retirement_return, ''),
  };
}

/** What the short form for new goals does not ask. */
export function withUsualPlan(form: GoalForm): GoalForm {
  const lifeExpectancy = form.retired
    ? lifeExpectancyForRetired(numberIn(form.currentAge))
    : DEFAULT_LIFE_EXPECTANCY;
  return {
    ...form,
    retireAge: form.retireAge || String(DEFAULT_RETIRE_AGE),
    lifeExpectancy: String(lifeExpectancy),
  };
}

/** A goal that is being edited, with the form it would open with now. */
export type StoredGoal = { goal: Goal; plan: RetirementPlan | null; form: GoalForm };

const numberIn = (typed: string) => Number(typed) || 0;

/** Null for a text without a number. */
function percentIn(typed: string): number | null {
  const value = parsePercentInput(typed);
  return value && /^\s*[-−]/.test(plain(typed)) ? -value : value;
}

/** The figures that follow from what was typed. */
export type GoalDraft = {
  target: number;
  /** Null while the ages of a retirement give none. */
  targetDate: string | null;
  startDate: string | null;
  expectedReturn: number;
  inflation: number;
  age: number;
  retireAge: number;
  lifeExpectancy: number;
  volatility: number;
  retirementReturn: number | null;
  /** Percent a year that a retirement may draw from its capital. */
  safeRate: number;
  /** How long it has to last. */
  drawingYears: number;
  agesChanged: boolean;
  lifeChanged: boolean;
};

const AGES = ['currentAge', 'retireAge', 'retired'] as const;
/** All that the safe rate depends on. */
const RATE_FIELDS = [
  ...AGES,
  'lifeExpectancy',
  'expectedReturn',
  'retirementReturn',
  'inflation',
  'volatility',
] as const;

export function goalDraftOf(type: Goal['type'], form: GoalForm, stored?: StoredGoal): GoalDraft {
  const changed = (fields: readonly (keyof GoalForm)[]) =>
    !stored || fields.some((field) => form[field] !== stored.form[field]);
  const agesChanged = changed(AGES);
  const age = numberIn(form.currentAge);
  // As long as no age is typed the target shown counts with the usual one, not with a newborn's.
  const retireAge = form.retired ? age || DEFAULT_RETIRE_AGE : numberIn(form.retireAge);
  const lifeExpectancy = form.lifeExpectancy === '' ? DEFAULT_LIFE_EXPECTANCY : numberIn(form.lifeExpectancy);
  const plan = {
    retireAge,
    lifeExpectancy: form.retired ? lifeExpectancyAt(age, lifeExpectancy) : lifeExpectancy,
    nominalReturn: percentIn(form.expectedReturn) ?? DEFAULT_EXPECTED_RETURN,
    retirementReturn: percentIn(form.retirementReturn),
    inflation: percentIn(form.inflation) ?? DEFAULT_INFLATION,
    volatility: percentIn(form.volatility) ?? DEFAULT_VOLATILITY,
  };
  // Who changes only the name keeps the target, too. Once retired, it follows the person's age.
  const keptRate = form.retired || changed(RATE_FIELDS) ? null : stored?.plan?.withdrawal_rate;
  const safeRate = keptRate ?? safeRateForPlan(plan);

  function targetOf(): number {
    if (type === 'EmergencyFund')
      return emergencyTargetOf(moneyInputToNumber(form.monthlyExpense), form.coverageMonths);
    if (type === 'Retirement') return retirementCorpusOf(moneyInputToNumber(form.spending), safeRate);
    return moneyInputToNumber(form.amount);
  }

  function targetDateOf(): string | null {
    if (type !== 'Retirement') return form.targetDate || null;
    if (stored && !agesChanged) return stored.goal.target_date;
    if (!(age > 0 && (form.retired || retireAge > age))) return null;
    if (!stored?.plan || form.retired || stored.form.retired) return retirementDateFor(age, retireAge);
    // Ages count whole years, so whoever changes one and changes it back finds the plan as it was.
    const yearsBefore = numberIn(stored.form.retireAge) - numberIn(stored.form.currentAge);
    return monthAfter(Math.round((retireAge - age - yearsBefore) * 12), stored.goal.target_date);
  }

  const targetDate = targetDateOf();
  const startDate = form.startDate || null;
  // The plan of a retired person starts with this month.
  const startsLate =
    type === 'Retirement' && form.retired && targetDate && startDate && startDate > targetDate;
  return {
    target: targetOf(),
    targetDate,
    startDate: startsLate ? targetDate : startDate,
    expectedReturn: plan.nominalReturn,
    inflation: plan.inflation,
    age,
    retireAge,
    lifeExpectancy,
    volatility: plan.volatility,
    retirementReturn: plan.retirementReturn,
    safeRate,
    drawingYears: Math.max(0, plan.lifeExpectancy - retireAge),
    agesChanged,
    lifeChanged: agesChanged || changed(['lifeExpectancy']),
  };
}

type GoalRefusal = { field: keyof GoalForm; reason: TextKey };

/** Why the goal cannot be saved so; null when it can. */
export function goalRefusalOf(type: Goal['type'], form: GoalForm, draft: GoalDraft): GoalRefusal | null {
  const { targetDate, startDate } = draft;
  if (form.name.trim() === '') return { field: 'name', reason: 'goals.fillName' };
  if (!(draft.target > 0)) return NO_TARGET[type];
  const refusal = type === 'Retirement' ? retirementRefusalOf(form, draft) : null;
  if (refusal) return refusal;
  if (targetDate === null) return { field: 'targetDate', reason: 'goals.fillDate' };
  if (startDate !== null && startDate > targetDate)
    return { field: 'startDate', reason: 'goals.startAfterTarget' };
  return null;
}

const NO_TARGET: Record<Goal['type'], GoalRefusal> = {
  EmergencyFund: { field: 'monthlyExpense', reason: 'goals.ef.needExpense' },
  SaveUp: { field: 'amount', reason: 'goals.fillAmount' },
  Retirement: { field: 'spending', reason: 'goals.rt.needSpending' },
};

/** Ages move on by themselves; what nobody changed is no reason to refuse. */
function retirementRefusalOf(form: GoalForm, draft: GoalDraft): GoalRefusal | null {
  const { age, retireAge, lifeExpectancy, volatility, retirementReturn } = draft;
  if (draft.agesChanged) {
    if (!(age > 0 && age <= MAX_AGE)) return { field: 'currentAge', reason: 'goals.rt.badAge' };
    if (!form.retired && !(age < retireAge && retireAge <= MAX_AGE))
      return { field: 'retireAge', reason: 'goals.rt.badRetireAge' };
  }
  if (draft.lifeChanged && !(retireAge < lifeExpectancy && lifeExpectancy <= MAX_AGE))
    return { field: 'lifeExpectancy', reason: 'goals.rt.badLife' };
  if (volatility < 0 || volatility > 100) return { field: 'volatility', reason: 'goals.rt.badVolatility' };
  if (retirementReturn !== null && Math.abs(retirementReturn) > 100)
    return { field: 'retirementReturn', reason: 'goals.rt.badRetReturn' };
  return null;
}

/** What is sent for a draft without a refusal. */
export function goalInputOf(
  { type, template }: Pick<Goal, 'type' | 'template'>,
  form: GoalForm,
  draft: GoalDraft,
  stored?: StoredGoal,
): GoalInput {
  const emergency = type === 'EmergencyFund';
  const { goal, plan } = stored ?? {};
  return {
    goalId: goal?.id,
    // A name that the app translates stays as it is stored.
    name: stored && form.name === stored.form.name ? stored.goal.name : form.name.trim(),
    type,
    template,
    targetAmount: draft.target,
    targetDate: draft.targetDate ?? '',
    startDate: draft.startDate,
    ownerId: form.ownerId,
    illustrationId: form.art.kind === 'preset' ? form.art.id : null,
    monthlyContribution: moneyInputToNumber(form.contribution),
    expectedReturn: draft.expectedReturn,
    inflation: draft.inflation,
    targetInTodayMoney: type === 'Retirement' || form.todayMoney,
    note: goal?.note,
    efMonthlyExpense: emergency ? moneyInputToNumber(form.monthlyExpense) : goal?.ef_monthly_expense,
    efTargetMonths: emergency ? form.coverageMonths : goal?.ef_target_months,
    ...(type === 'Retirement' && {
      rtCurrentAge: draft.age,
      // The age today is reckoned from this one and the date, which therefore stay a pair.
      rtRetireAge: plan && !draft.agesChanged ? plan.retire_age : draft.retireAge,
      rtLifeExpectancy: draft.lifeExpectancy,
      rtMonthlySpending: moneyInputToNumber(form.spending),
      rtVolatility: draft.volatility,
      rtRetirementReturn: draft.retirementReturn,
      rtWithdrawalRate: draft.safeRate,
    }),
  };
}
