import { useApp, useMoneyDecimals } from '@/core/app-state';
import { dayNum } from '@/core/calendar';
import { roundTo, useNumberFormat } from '@/core/number-format';
import type { Liability } from '@/core/records';
import { moneyInputFromNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { TextLink } from '@/ui/text-link';

import { monthlyInterestOf } from './classification';

/**
 * What is paid so soon after an instalment, or before the next one, is repaid early: all of it is principal. Between two months
 * less tells so, as many record the last instalment late.
 */
const [SAME_MONTH_DAYS, NEXT_MONTH_DAYS] = [20, 10];

/** Lenders count days: in a short month somewhat less is due than a twelfth of a year's interest. */
export const SHORT_MONTH = 0.9;

type Repayment = { amount: number; date: string };

function isExtra({ paid_on: paid }: Liability, date: string): boolean {
  if (!paid) return false;
  const soon = paid.slice(0, 7) === date.slice(0, 7) ? SAME_MONTH_DAYS : NEXT_MONTH_DAYS;
  return Math.abs(dayNum(date) - dayNum(paid)) < soon;
}

/** The interest in a loan's instalment by the rate on file; null where it can't be told. A card paid in full costs none. */
export function instalmentInterest(debt: Liability, { amount, date }: Repayment, decimals: number) {
  const interest = roundTo(monthlyInterestOf(debt), decimals);
  const isCovered = interest > 0 && interest * SHORT_MONTH <= amount;
  return debt.category !== 'CreditCard' && !isExtra(debt, date) && isCovered
    ? Math.min(interest, amount)
    : null;
}

/**
 * Who repays every second week pays less at a time than a month's interest: that of the two weeks since the last payment; null
 * for any other.
 */
export function fortnightInterest(debt: Liability, { amount, date }: Repayment, decimals: number) {
  const { category, paid_on: paid } = debt;
  const month = monthlyInterestOf(debt);
  const interest = roundTo((month * 12 * 14) / 365, decimals);
  const isFortnight = paid && Math.abs(dayNum(date) - dayNum(paid) - 14) <= 1;
  const isPart = interest > 0 && interest <= amount && amount < month * SHORT_MONTH;
  return category !== 'CreditCard' && isFortnight && isPart ? interest : null;
}

/** Who shares an instalment may pay so many days after the other. */
const SHARED_DAYS = 3;

/**
 * A home loan costs so much interest at first that of two people who share an instalment each pays less than that: half of a
 * month's; null for any other payment.
 */
export function halfInterest(debt: Liability, { amount, date }: Repayment, decimals: number) {
  const { category, paid_on: paid } = debt;
  const month = monthlyInterestOf(debt);
  const interest = roundTo(month / 2, decimals);
  const isPart = interest > 0 && interest <= amount && amount < month * SHORT_MONTH;
  const isSecond = paid && Math.abs(dayNum(date) - dayNum(paid)) <= SHARED_DAYS;
  return category === 'Mortgage' && isPart && (isSecond || !isExtra(debt, date)) ? interest : null;
}

const OFFERS = [
  ['liabilityDetail.monthInterest', instalmentInterest],
  ['liabilityDetail.fortnightInterest', fortnightInterest],
  ['liabilityDetail.halfInterest', halfInterest],
] as const;

type Recorded = { debtId: string; date: string; principal: number };

/** The debt without the repayment that is put right now; later ones stay deducted. */
function debtBefore(debt: Liability, recorded?: Recorded | null): Liability {
  if (recorded?.debtId !== debt.id) return debt;
  const { date, principal } = recorded;
  const paid_on = debt.paid_on === date ? null : debt.paid_on;
  return { ...debt, current_balance: debt.current_balance + principal, paid_on };
}

type MonthInterestProps = Repayment & {
  /** The repayment as it is stored, if it is being edited. */
  recorded?: Recorded | null;
  debtId: string | null;
  /** Canonical money text, as `onFill` gives it. */
  interest: string;
  onFill: (interest: string) => void;
};

/** Most people know what the bank takes, not how much of that is interest: offers it while the field is empty. */
export function MonthInterest({ recorded, debtId, interest, onFill, ...repayment }: MonthInterestProps) {
  const t = useText();
  const { liveLiabilities, money } = useApp();
  const decimals = useMoneyDecimals();
  const { pctUpTo } = useNumberFormat();
  const live = liveLiabilities.find(({ id }) => id === debtId);
  if (!live || interest) return null;
  const debt = debtBefore(live, recorded);
  const offers = OFFERS.map(([title, of]) => ({ title, due: of(debt, repayment, decimals) }));
  const { title, due } = offers.find((offer) => offer.due) ?? {};
  if (!title || !due) return null;
  const fill = () => onFill(moneyInputFromNumber(due, decimals));
  // Many loans begin with a low rate, and nobody thinks of it here when the bank has raised it.
  const rate = pctUpTo(debt.interest_rate ?? 0, 3);
  return <TextLink title={t(title, { rate, amount: money(due) })} onPress={fill} atStart />;
}
