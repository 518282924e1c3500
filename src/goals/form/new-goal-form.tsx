/*
 * Shows the second step of creating a goal, with the fields to fill in and a button to create it.
 * `NewGoalForm` builds the type row, the field groups and the button once, then sets them in one
 * column or beside a summary card. It keeps no state: typed values come in with the fields,
 * reckoned figures with `draft`, and presses go back through the callbacks. `Group` and
 * `NewRetirementFields` ask for the window width themselves, so the same groups serve both
 * layouts.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { Disclaimer } from '@/ui/disclaimer';
import { FitText } from '@/ui/fit-text';
import { Icon, type IconName } from '@/ui/icon';
import { KeyboardScrollView } from '@/ui/keyboard';
import { formColumn, useResponsive, WIDE_GUTTER, widePageColumn } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

import type { GOAL_TEMPLATES } from '../templates';
import {
  AgeField,
  AmountField,
  ArtField,
  DerivedTarget,
  GoalDateField,
  type GoalFields,
  NameField,
  OwnerField,
  RetiredField,
  RetirementDate,
  StartDateField,
} from './goal-fields';
import type { GoalDraft } from './goal-form';
import { StepLabel } from './step-label';

/**
 * `draft` has to be reckoned from the same `form` that the fields carry, or the summary and the
 * derived figures contradict what is typed.
 */
type NewGoalFormProps = GoalFields & {
  template: (typeof GOAL_TEMPLATES)[number];
  draft: GoalDraft;
  onChangeType: () => void;
  /**
   * The result is typed as unknown, so an async function fits as well as a plain one.
   */
  onCreate: () => unknown;
};

/** The few things a new goal needs: one after the other on a phone, in cards beside their summary on a wide window. */
export function NewGoalForm({ template, draft, onChangeType, onCreate, ...fields }: NewGoalFormProps) {
  const t = useText();
  const { wide } = useResponsive();
  const title = t(`goals.tpl.${template.id}.title`);
  const retirement = template.goalType === 'Retirement';

  // The label joins both texts, so a screen reader announces the title together with what a press
  // does. While busy the type cannot be changed under a goal that is being created.
  const typeRow = (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${title}. ${t('goals.changeType')}`}
      disabled={fields.busy}
      onPress={onChangeType}
      style={({ pressed }) => [styles.type, pressed && styles.pressed]}
    >
      <Icon name={template.icon} size={22} color={colors.forest} />
      <View style={styles.texts}>
        <Text style={[text.title, styles.title]}>{title}</Text>
        <Text style={styles.link}>{t('goals.changeType')}</Text>
      </View>
      <Icon name="PencilSimple" size={16} color={colors.forest} />
    </Pressable>
  );
  // A retirement gets no field for its target date, because the draft derives that from the ages;
  // `NewRetirementFields` shows the result instead.
  const groups = (
    <>
      <Group icon="Image">
        <ArtField {...fields} template={template.id} />
        <NameField {...fields} placeholder={title} />
      </Group>
      <Group icon="UsersThree">
        <OwnerField {...fields} />
      </Group>
      <Group icon="Coins">
        {retirement ? (
          <NewRetirementFields {...fields} draft={draft} />
        ) : (
          <AmountField {...fields} name="amount" label="goals.amountLabel" />
        )}
      </Group>
      <Group icon="CalendarBlank">
        <StartDateField {...fields} />
        {!retirement && <GoalDateField {...fields} name="targetDate" label="goals.dateLabel" />}
      </Group>
    </>
  );
  // Only `busy` disables the button. It can be pressed with fields still blank, so `onCreate` has
  // to deal with a draft that is refused.
  const create = (
    <>
      <Text style={text.muted}>{t('goals.afterCreateHint')}</Text>
      <Button
        title={t(fields.busy ? 'goals.creating' : 'goals.create')}
        disabled={fields.busy}
        onPress={onCreate}
      />
    </>
  );

  // The phone layout has neither heading nor summary: the type row already carries the title, and
  // a retirement's target appears among its fields.
  if (!wide)
    return (
      <KeyboardScrollView contentContainerStyle={[styles.page, formColumn]}>
        <StepLabel step={2} />
        {typeRow}
        {groups}
        {create}
      </KeyboardScrollView>
    );
  // The title used for a blank name is for display only; `goalRefusalOf` still refuses a form
  // without a name. The disclaimer waits for a target above zero, since until then the summary
  // shows a dash.
  return (
    <KeyboardScrollView contentContainerStyle={[styles.page, styles.widePage]}>
      <View>
        <StepLabel step={2} />
        <Text role="heading" aria-level={2} style={[text.pageTitle, titleFace(title)]}>
          {title}
        </Text>
      </View>
      <View style={styles.columns}>
        <View style={styles.left}>
          {typeRow}
          <View style={styles.cards}>{groups}</View>
        </View>
        <Card style={styles.summary}>
          <Summary
            name={fields.form.name.trim() || title}
            icon={template.icon}
            draft={draft}
            // What is already drawn has no day to save up to.
            hasPeriod={!(retirement && fields.form.retired)}
          />
          {retirement && draft.target > 0 && <Disclaimer text={t('goals.targetDisclaimer')} />}
          {create}
        </Card>
      </View>
    </KeyboardScrollView>
  );
}

/** A card on a wide window; on a phone only its fields. */
function Group({ icon, children }: { icon: IconName; children: ReactNode }) {
  const { wide } = useResponsive();
  // Without a wrapper the fields become direct children of the page, whose `gap` then spaces them
  // evenly across groups.
  if (!wide) return children;
  return (
    <Card style={styles.card}>
      <Icon name={icon} size={22} color={colors.forest} />
      {children}
    </Card>
  );
}

/**
 * Switching to retired swaps the retirement age and date for a note, as the draft then takes the
 * present age as the retirement age. The note's age comes from the draft: someone of 80 is planned
 * for up to 90. The derived target is left out on a wide window, where the summary shows it.
 */
function NewRetirementFields({ draft, ...fields }: GoalFields & { draft: GoalDraft }) {
  const t = useText();
  const { wide } = useResponsive();
  return (
    <>
      <AmountField {...fields} name="spending" label="goals.rt.spendingLabel" hint="goals.rt.spendingHint" />
      <RetiredField {...fields} />
      <AgeField {...fields} name="currentAge" label="goals.rt.currentAge" placeholder="30" />
      {fields.form.retired ? (
        <Text style={text.muted}>{t('goals.rt.retiredNote', { age: draft.lifeExpectancy })}</Text>
      ) : (
        <>
          <AgeField {...fields} name="retireAge" label="goals.rt.retireAge" placeholder="60" />
          <RetirementDate date={draft.targetDate} />
        </>
      )}
      {!wide && <DerivedTarget target={draft.target} safeRate={draft.safeRate} />}
    </>
  );
}

type SummaryProps = { name: string; icon: IconName; draft: GoalDraft; hasPeriod: boolean };

function Summary({ name, icon, draft, hasPeriod }: SummaryProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  // A date that is null or formats to nothing becomes a dash, so a retirement whose ages give no
  // date yet still shows its start, the arrow and a dash.
  const period = [draft.startDate, draft.targetDate].map((date) => dateText(date) || '—').join(' → ');
  return (
    <>
      <Text role="heading" aria-level={3} style={text.h4}>
        {t('goals.summaryTitle')}
      </Text>
      <View style={styles.named}>
        <Icon name={icon} size={22} color={colors.forest} />
        <Text numberOfLines={2} style={[text.title, styles.grow]}>
          {name}
        </Text>
      </View>
      <View>
        <Text style={text.muted}>{t('goals.target')}</Text>
        <FitText minimumFontScale={0.6} style={styles.target}>
          {draft.target > 0 ? money(draft.target) : '—'}
        </FitText>
      </View>
      {hasPeriod && (
        <View>
          <Text style={text.muted}>{t('goals.summaryPeriod')}</Text>
          <Text style={text.title}>{period}</Text>
        </View>
      )}
    </>
  );
}

/**
 * In `columns` the left side grows twice as fast as the summary, which keeps at least 300. Cards
 * start from a basis of 290 and wrap: two share a row once there is room for 580 plus the gap, and
 * a card alone in its row grows to fill it. `minWidth: 0` lets the left column and the cards
 * shrink below the width of their content.
 */
const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  widePage: { ...widePageColumn, paddingHorizontal: WIDE_GUTTER },
  type: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
    backgroundColor: colors.mint,
  },
  // One below the other where they have no room side by side, before a word is torn.
  texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  title: { flexGrow: 1 },
  pressed: { opacity: 0.6 },
  grow: { flex: 1 },
  link: { fontSize: font.small, fontFamily: fontFamily.medium, color: colors.forest },
  columns: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.lg },
  left: { flex: 2, minWidth: 0, gap: spacing.md },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  // Two in a row where each has room for a date.
  card: { flexGrow: 1, flexBasis: 290, minWidth: 0, gap: spacing.md },
  summary: { flex: 1, minWidth: 300, gap: spacing.md },
  named: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  target: { fontSize: font.h2, fontFamily: fontFamily.bold, color: colors.ink },
});
