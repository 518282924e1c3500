/*
 * Draws the top of a goal's page: the way back, the name and status, a sentence on how the goal
 * fares, a progress bar and tiles of figures. GoalGround needs no goal and can stand alone;
 * GoalHero fills it. The results come ready in the GoalRow and are put into words here, while
 * goal-outlook tells whether the goal is late or its owner retired. Without a status, the target
 * and what remains turn into dashes.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { wholePercentOf } from '@/core/shares';
import { useText } from '@/i18n/text';
import { BackButton } from '@/ui/headers';
import { HeroKpi, HeroKpiGrid, useKpiSize } from '@/ui/hero';
import { Icon, type IconName } from '@/ui/icon';
import { useLargeText, useMostLines } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { ProgressBar } from '@/ui/progress-bar';
import { colors, font, fontFamily, netWorthHero, onForest, radius, spacing } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

import { GoalArt } from '../goal-art';
import { goalNameOf, goalOwnerOf } from '../goal-name';
import { type GoalRow, needsExpense, type ShownStatus } from '../goal-progress';
import { isOverdue, isRetiredAlready, monthlyRises, monthsOverdue, savingsLastUntil } from './goal-outlook';

/** Of a name that is large already: beyond it, one long word would be torn. */
const NAME_MAX_SCALE = 2;

/**
 * `action` stands across from the way back, at the right end of the bar.
 */
type GoalGroundProps = { style?: StyleProp<ViewStyle>; action?: ReactNode; children: ReactNode };

/** The dark green below a way back, there before the goal is. */
export function GoalGround({ style, action, children }: GoalGroundProps) {
  // Start and end are fractions of the box, so the gradient runs from near the top left to near
  // the bottom right. The caller's style comes last and wins over the own one.
  return (
    <LinearGradient
      colors={netWorthHero}
      start={{ x: 0.15, y: 0 }}
      end={{ x: 0.85, y: 1 }}
      style={[styles.hero, style]}
    >
      <View style={styles.bar}>
        <BackButton color={onForest.text} style={styles.back} />
        {action}
      </View>
      {children}
    </LinearGradient>
  );
}

type GoalHeroProps = { row: GoalRow; style?: StyleProp<ViewStyle> };

/** Where the goal stands, on dark green. */
export function GoalHero({ row, style }: GoalHeroProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { money, members } = useApp();
  const { goal, target, result } = row;
  const { progress, status } = result;
  const { pct } = useNumberFormat();
  const name = goalNameOf(t, goal);
  const headline = useHeadline(row);
  const lines = useMostLines(2);
  // Stays 0 during the first month after the day, so the late line waits for a whole month. A goal
  // due on 2025-10-31 shows none on 2025-11-01 and 2 on 2025-12-31.
  const late = monthsOverdue(row);
  // For amounts that mean nothing without a status. What is saved goes straight to money, as it is
  // known either way.
  const amount = (value: number) => (status === null ? '—' : money(value));
  // The icon also serves as the React key of its tile, so no two tiles may share one.
  const tiles: { icon: IconName; label: string; value: string }[] = [
    { icon: 'Wallet', label: t('goals.have'), value: money(result.goalValue) },
    { icon: 'Target', label: t('goals.target'), value: amount(target) },
    { icon: 'Flag', label: t('goals.remaining'), value: amount(result.remaining) },
  ];
  // Decided before useKpiSize gets the list, so that the size is chosen from the values that are
  // really drawn.
  if (!isRetiredAlready(row))
    tiles.push({ icon: 'CalendarBlank', label: t('goals.targetDate'), value: dateText(goal.target_date) });
  // One size for all tiles, so that they look alike. The second argument equals the left and right
  // padding of styles.hero together; keep the two in step.
  const valueSize = useKpiSize(
    tiles.map(({ value }) => value),
    2 * spacing.md,
  );
  // Progress of 0 still draws an empty bar; null alone hides it. A goal without an owner is shown
  // as shared.
  return (
    <GoalGround style={style} action={<EditPill goalId={goal.id} />}>
      <GoalArt illustrationId={goal.illustration_id} template={goal.template} size={88} tone="light" />
      <View style={styles.titles}>
        <Text
          role="heading"
          aria-level={1}
          numberOfLines={lines}
          maxFontSizeMultiplier={NAME_MAX_SCALE}
          style={[styles.name, titleFace(name)]}
        >
          {name}
        </Text>
        <StatusPill status={status} owner={goalOwnerOf(t, goal, members)} shared={goal.owner_id === null} />
      </View>
      {headline && <Text style={styles.headline}>{headline}</Text>}
      {late > 0 && <Text style={styles.overdue}>{t('goals.overdue', { n: late })}</Text>}
      {progress !== null && (
        <ProgressBar
          percent={wholePercentOf(progress)}
          height={10}
          onDark
          label={`${t('goals.tabProgress')} ${pct(wholePercentOf(progress), 0)}`}
        />
      )}
      <HeroKpiGrid>
        {tiles.map(({ icon, ...tile }) => (
          <HeroKpi
            key={icon}
            icon={<Icon name={icon} size={14} color={onForest.faint} />}
            valueSize={valueSize}
            {...tile}
          />
        ))}
      </HeroKpiGrid>
    </GoalGround>
  );
}

/** One sentence on how the goal fares. */
function useHeadline(row: GoalRow): string | null {
  // The first check below that holds gives the sentence, so their order is part of the result.
  const t = useText();
  const dateText = useDateFormat();
  const { money, retirementPlans } = useApp();
  const { goal, target, result } = row;
  const retirement = retirementPlans[goal.id];
  // There are three answers: an age, null for savings that never run out, and undefined where the
  // question does not arise. That is why the check below compares with undefined and does not test
  // for truth.
  const lastsUntil = retirement && savingsLastUntil(row, retirement);
  const date = dateText(goal.target_date);
  // Asked before the status, since a null status would end in no sentence at all.
  if (needsExpense(goal)) return t('goals.ef.needExpense');
  if (result.status === null) return null;
  // Once retired, how long the money lasts counts for more than reached or behind. With nothing
  // saved there is no age to tell, so that is answered first. The age is rounded down: 75.9 reads
  // as 75, which promises no year that is not covered.
  if (lastsUntil !== undefined) {
    if (result.goalValue <= 0) return t('goals.fundingEmpty');
    return lastsUntil === null
      ? t('goals.rt.headlineForever')
      : t('goals.rt.headlineLasts', { age: Math.floor(lastsUntil) });
  }
  if (result.status === 'reached') return t('goals.headlineReached');
  // Must come before the sentences on being on track or behind, which speak of a monthly amount or
  // a gap.
  if (goal.monthly_contribution <= 0 && result.goalValue <= 0) return t('goals.headlineNoPlan');
  // An amount of 0 stays 0 however prices move, so it is not called rising even when monthlyRises
  // holds.
  if (result.status === 'onTrack') {
    const amounts = { amount: money(goal.monthly_contribution), target: money(target) };
    const rising = monthlyRises(row) && goal.monthly_contribution > 0;
    return t(rising ? 'goals.headlineOnTrackRising' : 'goals.headlineOnTrack', { ...amounts, date });
  }
  // What would be missing at the target date with the planned saving: a target of 1000 and a
  // projection of 800 leave 200. It is held at 0 so that no negative amount is shown.
  const gap = money(Math.max(0, target - result.projectedValue));
  // Asked before the monthly amount, because saving up to a day that has passed is no longer an
  // answer.
  if (isOverdue(row)) return t('goals.headlineOverdue', { date, gap });
  // New goals are made without it: nobody has said that they save nothing.
  return t(goal.monthly_contribution > 0 ? 'goals.headlineBehind' : 'goals.headlineNoMonthly', { date, gap });
}

function EditPill({ goalId }: { goalId: string }) {
  const t = useText();
  const router = useRouter();
  const { canWrite } = useApp();
  // Whoever may not write gets no pill at all, rather than a disabled one.
  if (!canWrite) return null;
  return (
    <PressScale
      accessibilityRole="button"
      onPress={() => router.push({ pathname: '/goal/edit', params: { id: goalId } })}
      style={styles.edit}
    >
      <Icon name="PencilSimple" size={16} color={onForest.text} />
      <Text style={styles.editLabel}>{t('goals.editTitle')}</Text>
    </PressScale>
  );
}

type StatusPillProps = { status: ShownStatus | null; owner: string; shared: boolean };

function StatusPill({ status, owner, shared }: StatusPillProps) {
  const t = useText();
  // Status, icon and owner share this ink. A null status takes the forest green, and the pill then
  // names the owner alone.
  const ink = status === 'behind' ? colors.warning : colors.forest;
  const large = useLargeText();
  // The no-break space keeps the dot beside the status when the pill wraps, which it may do with
  // large text.
  return (
    <View
      style={[
        styles.pill,
        large && styles.wrapped,
        { backgroundColor: status ? fills[status] : colors.mint },
      ]}
    >
      {status && <Text style={[styles.status, { color: ink }]}>{`${t(`goals.${status}`)}\u00a0·`}</Text>}
      <View style={styles.owner}>
        <Icon name={shared ? 'UsersThree' : 'User'} size={14} color={ink} />
        <Text numberOfLines={2} style={[styles.status, styles.ownerName, { color: ink }]}>
          {owner}
        </Text>
      </View>
    </View>
  );
}

/**
 * Looked up by status, so a new ShownStatus needs a fill here.
 */
const fills = {
  reached: colors.brightGreen,
  onTrack: colors.mint,
  behind: colors.warningSoft,
  retired: colors.mint,
} as const;

/**
 * Both `owner` and `ownerName` may shrink: a long name wraps inside the pill only if each box
 * around it gives way too.
 */
const styles = StyleSheet.create({
  hero: { gap: spacing.md, paddingHorizontal: spacing.md },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 44 },
  back: { marginLeft: -spacing.sm },
  edit: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 36,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    backgroundColor: 'rgba(255,255,255,0.14)',
  },
  editLabel: { fontSize: font.small, fontFamily: fontFamily.medium, color: onForest.text },
  titles: { alignItems: 'flex-start', gap: spacing.sm },
  name: { fontSize: 28, lineHeight: 36, fontFamily: fontFamily.displaySemibold, color: onForest.text },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    maxWidth: '100%',
    paddingVertical: 4,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
  },
  status: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.medium },
  wrapped: { flexWrap: 'wrap' },
  owner: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 5 },
  ownerName: { flexShrink: 1 },
  headline: { fontSize: font.body, lineHeight: 24, fontFamily: fontFamily.regular, color: onForest.text },
  overdue: { fontSize: font.small, fontFamily: fontFamily.medium, color: onForest.danger },
});
