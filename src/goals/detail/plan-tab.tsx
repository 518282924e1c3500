/*
 * Explains where a goal's target comes from, what it takes a month and which assumptions lie
 * behind it. PlanTab chooses the sections by the goal's type and the retirement plan it is given;
 * the monthly plan and the assumptions are there for every goal. Target, progress and needed
 * saving arrive in the GoalRow, and the sections round and word them. The months an emergency fund
 * covers are worked out here, from the live assets. The one piece of state is whether the
 * assumptions are unfolded.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { exact } from '@/core/exact';
import { roundUp, useNumberFormat } from '@/core/number-format';
import type { RetirementPlan } from '@/core/records';
import { wholePercentOf } from '@/core/shares';
import { useText } from '@/i18n/text';
import { Disclosure } from '@/ui/disclosure';
import { useSizeOfAll } from '@/ui/fit-scale';
import { FitText } from '@/ui/fit-text';
import { InfoRows } from '@/ui/info-rows';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { useLargeText } from '@/ui/large-text';
import { useChartWidth } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { computeEmergencyFund } from '../emergency-fund';
import { retirementAgeNow, timeProgressOf } from '../goal-dates';
import { type GoalRow, risesWithPrices, withdrawalRateOf } from '../goal-progress';
import { DEFAULT_INFLATION, realReturnOf } from '../retirement';
import {
  finishText,
  isOverdue,
  isRetiredAlready,
  mayBeSpent,
  monthlyRises,
  savingsLastUntil,
  SHOWN_IN_MONTHS,
} from './goal-outlook';
import { Formula, GoalSection, Note } from './goal-section';

/**
 * A null `retirement` leaves out the section on the retirement target.
 */
type PlanTabProps = { row: GoalRow; retirement: RetirementPlan | null };

/** Where the target comes from and what it takes a month. */
export function PlanTab({ row, retirement }: PlanTabProps) {
  return (
    <>
      {row.goal.type === 'EmergencyFund' && <EmergencyTarget row={row} />}
      {retirement && <RetirementTarget row={row} retirement={retirement} />}
      <MonthlyPlan row={row} />
      <Assumptions row={row} />
    </>
  );
}

function EmergencyTarget({ row: { goal, target, result } }: { row: GoalRow }) {
  const t = useText();
  const { num } = useNumberFormat();
  const { money, liveAssets } = useApp();
  // An expense that was never given is shown as 0. Whether the formula or the request for an
  // expense follows is up to fund.ok.
  const monthlyExpense = goal.ef_monthly_expense ?? 0;
  // The target in the formula comes from the row and is not multiplied out here. This fallback
  // must therefore match the one the target was reckoned with, or the formula would not add up.
  const months = goal.ef_target_months ?? 6;
  // Money beside the fund that could be reached quickly. Emergency funds are left out so that what
  // is already in fundValue is not counted twice. Each asset counts with its whole value, also
  // where goals have shares in it.
  const otherLiquid = liveAssets
    .filter(
      ({ status, category, liquidity }) =>
        status === 'Active' && category !== 'EmergencyFund' && liquidity === 'High',
    )
    .reduce((sum, asset) => sum + asset.current_value, 0);
  const fund = computeEmergencyFund({
    monthlyExpense,
    targetMonths: months,
    fundValue: result.goalValue,
    otherLiquid,
  });
  // The line on other money needs both a worked-out fund and something beside it; at 0 it would
  // have nothing to add.
  return (
    <GoalSection icon="ShieldCheck" label={t('goals.ef.sectionLabel')} title={t('goals.ef.sectionTitle')}>
      <InfoRows
        rows={[
          { label: t('goals.ef.expenseLabel'), value: money(monthlyExpense), figure: true },
          { label: t('goals.ef.monthsLabel'), value: t('goals.ef.monthsShort', { n: months }) },
        ]}
      />
      {fund.ok ? (
        <Formula
          formula={t('goals.ef.targetNote', {
            expense: money(monthlyExpense),
            months,
            target: money(target),
          })}
          note={t('goals.ef.covered', { months: num(fund.coveredMonths) })}
        />
      ) : (
        <Note>{t('goals.ef.needExpense')}</Note>
      )}
      <Note>{t('goals.ef.notHealth')}</Note>
      {fund.ok && otherLiquid > 0 && (
        <Note>{t('goals.ef.mobilisable', { months: num(fund.mobilisableMonths) })}</Note>
      )}
    </GoalSection>
  );
}

type RetirementTargetProps = { row: GoalRow; retirement: RetirementPlan };

function RetirementTarget({ row, retirement }: RetirementTargetProps) {
  const t = useText();
  const { num, numUpTo, pctUpTo } = useNumberFormat();
  const { money } = useApp();
  const { goal, target } = row;
  const spending = retirement.monthly_spending;
  // The target hangs on what the savings earn while they are drawn on.
  const nominal = retirement.retirement_return ?? goal.expected_return;
  // The same fallback as in savingsLastUntil, so that the rate shown and the age told rest on one
  // figure. A stored 0 is kept, as `??` replaces just null and undefined.
  const inflation = goal.inflation ?? DEFAULT_INFLATION;
  // A percentage, which the formula also tells as a number of times: 4 gives 100 / 4 = 25, and 3.5
  // gives 28.57, shown as 29.
  const rate = withdrawalRateOf(goal, retirement);
  const retired = isRetiredAlready(row);
  // Derived from the planned age and the target date, so it moves on with time: planned at 60 for
  // November 2020, it is 65 in November 2025.
  const age = retirementAgeNow(retirement.retire_age, goal.target_date);
  // Null is a real answer, savings that last for ever, while undefined drops the row. The row is
  // also dropped when nothing is saved.
  const lastsUntil = savingsLastUntil(row, retirement);
  // Rows that do not apply are passed as false. The formula waits for a spending above 0; until
  // then a note asks for it.
  return (
    <>
      <KnowledgeLink
        title={t('goals.rt.guide.title')}
        sub={t('goals.rt.guide.lede')}
        href="/goal/retirement-guide"
      />
      <GoalSection icon="Armchair" label={t('goals.rt.sectionLabel')} title={t('goals.rt.sectionTitle')}>
        <InfoRows
          rows={[
            { label: t('goals.rt.spendingLabel'), value: money(spending), figure: true },
            {
              label: t('goals.rt.ageLabel'),
              value: retired
                ? String(age)
                : t('goals.rt.ageValue', { now: age, retire: retirement.retire_age }),
            },
            lastsUntil !== undefined &&
              row.result.goalValue > 0 && {
                label: t('goals.rt.lastsUntilLabel'),
                value:
                  lastsUntil === null
                    ? t('goals.rt.lastsForever')
                    : t('goals.rt.lastsUntilValue', { age: Math.floor(lastsUntil) }),
              },
            { label: t('goals.rt.rateLabel'), value: pctUpTo(rate, 3), figure: true },
            { label: t('goals.rt.inflationLabel'), value: pctUpTo(inflation, 2), figure: true },
          ]}
        />
        {spending > 0 ? (
          <Formula
            formula={t('goals.rt.targetNote', {
              spending: money(spending),
              rate: numUpTo(rate, 3),
              target: money(target),
              times: Math.round(100 / rate),
            })}
            note={t('goals.rt.realReturn', {
              nominal: numUpTo(nominal, 2),
              inflation: numUpTo(inflation, 2),
              real: num(realReturnOf(nominal, inflation), 2),
            })}
          />
        ) : (
          <Note>{t('goals.rt.needSpending')}</Note>
        )}
        {retired && <Note>{t('goals.rt.retiredDetailNote')}</Note>}
        <Note>{t('goals.rt.todayMoney')}</Note>
      </GoalSection>
    </>
  );
}

function MonthlyPlan({ row }: { row: GoalRow }) {
  const t = useText();
  const { money } = useApp();
  const { goal, plan, result } = row;
  const { requiredMonthly, monthsToReach } = result;
  // When false, the needed amount, the gap and the finish show dashes, but the monthly amount is
  // still told.
  const saving = result.status !== null && !isRetiredAlready(row);
  const overdue = isOverdue(row);
  // There are months left to spread the saving over.
  const open = saving && result.status !== 'reached' && plan.monthsToTarget > 0;
  // Whole smallest units, so that what is saved and the gap make what is needed.
  const needed = roundUp(requiredMonthly, useMoneyDecimals());
  // Taken from the rounded need, so that the three amounts add up. In whole units a need of 333.33
  // becomes 334; with 300 saved now the gap is 34. Whoever saves more than needed has a gap of 0,
  // not a negative one.
  const gap = Math.max(0, exact(needed - goal.monthly_contribution));
  // Colours the gap alone. An overdue goal warns even when its gap is a dash; an open one without
  // a gap is positive; a goal that is reached or already retired keeps the plain ink.
  const tone = overdue || (open && gap > 0) ? 'warning' : open ? 'positive' : undefined;
  // Put into words before the layout, because the length of these texts decides the size below.
  const amounts = {
    now: money(goal.monthly_contribution),
    needed: open ? money(needed) : '—',
    gap: open ? money(gap) : '—',
  };
  const width = useChartWidth(4 * spacing.md);
  // The room for one figure: half the width after the gap between two cells, or all of it with
  // large text, less the padding of the cell. A width of 300 with a gap of 8 leaves 146 a cell and
  // 122 for the figure.
  const room = (useLargeText() ? width : (width - spacing.sm) / 2) - 2 * CELL_PADDING;
  // One size for the three amounts, so that the longest does not end up smaller than its
  // neighbours. The finish borrows the size without being measured: it is a phrase in a plain Text
  // and may wrap.
  const figure = [styles.figure, { fontSize: useSizeOfAll(Object.values(amounts), room, font.body) }];
  // The green line is for a plan that ends before its date. Reaching the goal in 10 months of 15
  // tells 5 months saved; 30 of 40 is told as two spans, 2 years 6 months beside 3 years 4 months.
  // At 0 months the line is left out, as the finish cell already says now.
  return (
    <GoalSection icon="Target" label={t('goals.planLabel')} title={t('goals.planTitle')}>
      <View style={styles.cells}>
        <PlanCell label={t('goals.planNow')}>
          <FitText style={figure}>{amounts.now}</FitText>
        </PlanCell>
        <PlanCell label={t('goals.planNeed')}>
          <FitText style={figure}>{amounts.needed}</FitText>
        </PlanCell>
        <PlanCell label={t('goals.planGap')}>
          <FitText style={[figure, tone && { color: colors[tone] }]}>{amounts.gap}</FitText>
        </PlanCell>
        <PlanCell label={t('goals.planFinish')}>
          <Text style={figure}>{saving ? finishText(t, monthsToReach) : '—'}</Text>
        </PlanCell>
      </View>
      {saving && monthsToReach !== null && monthsToReach > 0 && plan.monthsToTarget > monthsToReach && (
        <Text style={[text.fine, styles.positive]}>
          {monthsToReach < SHOWN_IN_MONTHS
            ? t('goals.reachIn', { n: monthsToReach, saved: plan.monthsToTarget - monthsToReach })
            : t('goals.reachInYears', {
                when: finishText(t, monthsToReach),
                planned: finishText(t, plan.monthsToTarget),
              })}
        </Text>
      )}
      {saving && monthsToReach === null && <Note warning>{t('goals.reachNever')}</Note>}
      {overdue && <Note warning>{t('goals.overduePlan')}</Note>}
      {mayBeSpent(row) && <Note>{t('goals.alreadySpent')}</Note>}
      {/* On track, the headline says so. */}
      {open && result.status === 'behind' && monthlyRises(row) && <Note>{t('goals.risingNote')}</Note>}
    </GoalSection>
  );
}

function PlanCell({ label, children }: { label: string; children: ReactNode }) {
  // With large text a cell takes a whole row. MonthlyPlan counts on this when it works out `room`,
  // so change both together.
  return (
    <View style={[styles.cell, useLargeText() && styles.whole]}>
      <Text numberOfLines={2} style={text.fine}>
        {label}
      </Text>
      {children}
    </View>
  );
}

function Assumptions({ row }: { row: GoalRow }) {
  const t = useText();
  const dateText = useDateFormat();
  const { pct, pctUpTo } = useNumberFormat();
  const { money } = useApp();
  const { goal, plan, result } = row;
  const [open, setOpen] = useState(false);
  // A fraction, so 0.5 is shown as 50 beside the percentage of the money. The comparison is left
  // out when either side is null, and once retired, when the date is past.
  const time = timeProgressOf(goal.start_date, goal.target_date);
  const retired = isRetiredAlready(row);
  // A goal that does not follow prices shows neither inflation nor a real return.
  const real = risesWithPrices(goal);
  return (
    <Disclosure
      icon="book"
      title={t('goals.assumptions')}
      sub={t('goals.assumeReadOnly')}
      open={open}
      onToggle={() => setOpen(!open)}
    >
      <InfoRows
        rows={[
          { label: t('goals.monthlyPlan'), value: money(goal.monthly_contribution), figure: true },
          { label: t('goals.expectedReturn'), value: pctUpTo(goal.expected_return, 2), figure: true },
          // A retirement's inflation stands with its target.
          real &&
            goal.type !== 'Retirement' && {
              label: t('goals.rt.inflationLabel'),
              value: pctUpTo(goal.inflation ?? DEFAULT_INFLATION, 2),
              figure: true,
            },
          real && {
            label: t('goals.rt.realReturnLabel'),
            value: pct(plan.expectedReturn, 2),
            figure: true,
          },
          { label: t('goals.startDateLabel'), value: dateText(goal.start_date) || '—' },
          !retired && { label: t('goals.targetDate'), value: dateText(goal.target_date) },
        ]}
      />
      {time !== null && result.progress !== null && !retired && (
        <Note>
          {t('goals.timeVsMoney', {
            time: Math.round(time * 100),
            money: wholePercentOf(result.progress),
          })}
        </Note>
      )}
      <Note>{t('goals.expectedReturnNote')}</Note>
    </Disclosure>
  );
}

/**
 * Shared by the style of the cell and the reckoning of `room`, so that figures are measured for
 * the padding they get.
 */
const CELL_PADDING = 12;

/**
 * A basis of 45 percent puts two cells in a row and leaves space for the gap; flexGrow then fills
 * the rest. `whole` wins over it because PlanCell lists it after `cell`.
 */
const styles = StyleSheet.create({
  cells: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  whole: { flexBasis: '100%' },
  cell: {
    flexBasis: '45%',
    flexGrow: 1,
    minWidth: 0,
    gap: 2,
    padding: CELL_PADDING,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  figure: { fontFamily: fontFamily.bold, color: colors.ink },
  positive: { color: colors.positive },
});
