/*
 * Follows typed form fields through a draft to the refusal and the input for saving. New goals go
 * through `created`, stored ones through `edited`; both make one draft and give it to
 * `goalRefusalOf` and `goalInputOf`, so the input can be looked at even where the form is refused.
 * Dates and ages are reckoned from today, hence the fixed clock that the expected values rest on.
 */
import { goal, retirementPlan } from '@/core/jest-rows';
import { numberFormatOf } from '@/core/number-format';
import type { Goal } from '@/core/records';
import { fixToday } from '@/core/today';

import {
  type GoalForm,
  goalDraftOf,
  goalFormOf,
  goalInputOf,
  goalRefusalOf,
  newGoalForm,
  type StoredGoal,
  withUsualPlan,
} from './goal-form';

const now = '2025-11-30';
// Set before each test and not just once, because the first test moves the clock to 2028.
beforeEach(() => fixToday(now));
afterAll(() => fixToday());
const { numUpTo } = numberFormatOf('vi');

const retirement = { type: 'Retirement', template: 'retirement' } as const;
const saveUp = { type: 'SaveUp', template: 'travel' } as const;

/** What the wizard makes of the fields typed in. */
function created(kind: typeof retirement | typeof saveUp, typed: Partial<GoalForm>) {
  // The typed fields go in before `withUsualPlan`, which reads `retired` and `currentAge` and
  // overwrites `lifeExpectancy`. The spaces around the name are there to be trimmed.
  const form = withUsualPlan({ ...newGoalForm(), name: ' Tuổi già ', ...typed });
  const draft = goalDraftOf(kind.type, form);
  return {
    refusal: goalRefusalOf(kind.type, form, draft)?.reason ?? null,
    input: goalInputOf(kind, form, draft),
  };
}

it('starts a goal today and due in three years', () => {
  expect(newGoalForm()).toMatchObject({ startDate: '2025-11-30', targetDate: '2028-11-30' });
  // Three years on there is no 29 February 2031, so the date falls to 1 March.
  fixToday('2028-02-29');
  expect(newGoalForm().targetDate).toBe('2031-03-01');
});

it('plans a retirement from the age and the spending', () => {
  const { refusal, input } = created(retirement, { spending: '20000000', currentAge: '40' });
  expect(refusal).toBeNull();
  expect(input).toMatchObject({
    name: 'Tuổi già',
    targetDate: '2045-11-01',
    startDate: now,
    rtCurrentAge: 40,
    rtRetireAge: 60,
    rtLifeExpectancy: 85,
    rtVolatility: 12,
    rtRetirementReturn: null,
  });
  // A life to 85 with these assumptions bears 4.05 % a year.
  expect(input.rtWithdrawalRate).toBeCloseTo(4.05, 2);
  // 240e6 is twelve months of 20 million; at about 4.05 % a year that takes a capital near 5.9
  // billion.
  expect(input.targetAmount).toBe(Math.round((240e6 / input.rtWithdrawalRate!) * 100));
});

it('lets the plan of a retired person start with this month', () => {
  // The retirement age becomes the present age, so the date is the first of this month. The start,
  // typed as the 30th, is pulled back to it; otherwise it would lie after the target.
  const { input } = created(retirement, { spending: '20000000', currentAge: '80', retired: true });
  expect(input).toMatchObject({
    targetDate: '2025-11-01',
    startDate: '2025-11-01',
    rtRetireAge: 80,
    rtLifeExpectancy: 90,
  });
  // Before the age is typed, the target shown is no more than an ordinary retirement takes.
  const ageless = created(retirement, { spending: '20000000', retired: true });
  const ordinary = created(retirement, { spending: '20000000', currentAge: '40' });
  expect(ageless.input.targetAmount).toBe(ordinary.input.targetAmount);
  expect(ageless.refusal).toBe('goals.rt.badAge');
});

it.each([
  [saveUp, { name: ' ' }, 'goals.fillName'],
  [saveUp, {}, 'goals.fillAmount'],
  [saveUp, { amount: '5', targetDate: '2025-11-29' }, 'goals.startAfterTarget'],
  [saveUp, { amount: '5', targetDate: now }, null],
  [retirement, { currentAge: '40' }, 'goals.rt.needSpending'],
  [retirement, { spending: '5' }, 'goals.rt.badAge'],
  [retirement, { spending: '5', currentAge: '60' }, 'goals.rt.badRetireAge'],
  [retirement, { spending: '5', currentAge: '40', retireAge: '85' }, 'goals.rt.badLife'],
  [retirement, { spending: '5', currentAge: '111', retired: true }, 'goals.rt.badLife'],
] as const)('checks a %j with %j', (kind, typed, reason) => {
  // The first failing check decides: without an age the reason is the age, although the retirement
  // age is compared with it too. Limits between ages are strict, so 60 against the usual 60 is
  // refused, while a start on the target day passes.
  expect(created(kind, typed).refusal).toBe(reason);
});

const plan = retirementPlan('old', { current_age: 38, monthly_spending: 25e6, withdrawal_rate: 4.4 });

function storedGoal(more: Partial<Goal>, shownName?: string): StoredGoal {
  const record = goal('old', { start_date: '2024-01-15', note: 'Ghi chú', ...more });
  const itsPlan = record.type === 'Retirement' ? plan : null;
  return {
    goal: record,
    plan: itsPlan,
    form: goalFormOf(record, itsPlan, shownName ?? record.name, 0, numUpTo),
  };
}

function edited(stored: StoredGoal, typed: Partial<GoalForm>) {
  // Fields not in `typed` equal those of `stored.form`, which is how the draft tells what was
  // changed.
  const form = { ...stored.form, ...typed };
  const draft = goalDraftOf(stored.goal.type, form, stored);
  return {
    refusal: goalRefusalOf(stored.goal.type, form, draft)?.reason ?? null,
    input: goalInputOf(stored.goal, form, draft, stored),
  };
}

// Months before retiring the person's age is the retirement age already; long after it, it is past what was planned for.
// From then on what may be drawn a year is that of the present age: at 69 with a plan to 85, at 91 for ten years more.
it.each([
  ['2047-06-01', 4.4],
  ['2026-02-01', 4.4],
  ['2016-11-01', 5.94],
  ['1995-01-01', 9.08],
])('changes nothing but the name of a retirement due on %s', (target_date, rate) => {
  const returns = { expected_return: 8, inflation: 4 };
  const stored = storedGoal({ type: 'Retirement', target_date, start_date: null, ...returns });
  const { refusal, input } = edited(stored, { name: 'An nhàn' });
  expect(refusal).toBeNull();
  expect(input).toMatchObject({
    goalId: 'old',
    name: 'An nhàn',
    targetDate: target_date,
    startDate: null,
    note: 'Ghi chú',
    rtRetireAge: 60,
    rtLifeExpectancy: 85,
  });
  expect(input.rtWithdrawalRate).toBeCloseTo(rate, 2);
  // 300e8 is twelve times 25 million, times 100 for the percent; the kept rate of 4.4 gives about
  // 6.82 billion.
  expect(input.targetAmount).toBe(Math.round(300e8 / input.rtWithdrawalRate!));
});

it('reckons a retirement anew when its ages or its returns change', () => {
  const stored = storedGoal({ type: 'Retirement', target_date: '2047-11-01' });
  expect(stored.form.currentAge).toBe('38');
  // From 38 to 41 leaves 19 years instead of 22, so the stored date moves back 36 months.
  expect(edited(stored, { currentAge: '41' }).input.targetDate).toBe('2044-11-01');
  // Half a year later a year more is still a whole one, and can be taken back.
  const later = storedGoal({ type: 'Retirement', target_date: '2047-06-01' });
  expect(edited(later, { retireAge: '61' }).input.targetDate).toBe('2048-06-01');
  // A changed return discards the stored rate of 4.4 and has it worked out again.
  const calmer = edited(stored, { retirementReturn: '-3' });
  expect(calmer.input.rtRetirementReturn).toBe(-3);
  expect(calmer.input.rtWithdrawalRate).toBeLessThan(4);
  expect(edited(stored, { retirementReturn: '－３' }).input.rtRetirementReturn).toBe(-3);
  expect(edited(stored, { retirementReturn: '150' }).refusal).toBe('goals.rt.badRetReturn');
});

it('keeps the stored name of the first goal while its translation is untouched', () => {
  const stored = storedGoal(
    { type: 'EmergencyFund', name: 'Quỹ dự phòng', target_date: '2028-12-31' },
    'Emergency fund',
  );
  expect(edited(stored, {}).refusal).toBe('goals.ef.needExpense');
  // Ten million a month for the six months preset make 60 million.
  expect(edited(stored, { monthlyExpense: '10000000' }).input).toMatchObject({
    name: 'Quỹ dự phòng',
    targetAmount: 60e6,
    efMonthlyExpense: 10e6,
    efTargetMonths: 6,
  });
});
