import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { changedFields } from '@/core/changed-fields';
import { fetchGoal } from '@/core/goal-writes';
import { useNumberFormat } from '@/core/number-format';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { useRecordForm } from '@/core/record-form';
import type { Goal, GoalInput, RetirementPlan } from '@/core/records';
import { resetTo } from '@/core/routes';
import { COVERAGE_CHOICES } from '@/goals/emergency-fund';
import { AdvancedFields } from '@/goals/form/advanced-fields';
import {
  type GoalForm,
  type GoalDraft,
  goalDraftOf,
  goalFormOf,
  goalInputOf,
  goalRefusalOf,
  type StoredGoal,
} from '@/goals/form/goal-form';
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
} from '@/goals/form/goal-fields';
import { GoalGate } from '@/goals/goal-gate';
import { goalNameOf } from '@/goals/goal-name';
import { availablePercentOf } from '@/goals/goal-progress';
import { useGoalWrite } from '@/goals/goal-write';
import { lifeExpectancyForRetired } from '@/goals/simulation';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { Disclaimer } from '@/ui/disclaimer';
import { Disclosure } from '@/ui/disclosure';
import { Field } from '@/ui/field';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageForm } from '@/ui/page-form';
import { useRefusal } from '@/ui/refusal';
import { TextLink } from '@/ui/text-link';
import { buttonGap, spacing, text } from '@/ui/theme';

export default function EditGoal() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <GoalGate id={id} title="goals.editTitle">
      {(goal, plan) => (
        <TypedAmounts>
          <PageForm>
            <GoalEditor goal={goal} plan={plan} />
          </PageForm>
        </TypedAmounts>
      )}
    </GoalGate>
  );
}

/** The form follows the record in all that the person leaves alone, so nothing is saved back that others changed. */
function useGoalForm(goal: Goal, plan: RetirementPlan | null) {
  const t = useText();
  const decimals = useMoneyDecimals();
  const { numUpTo } = useNumberFormat();
  const storedOf = (record: Goal, itsPlan: RetirementPlan | null): StoredGoal => ({
    goal: record,
    plan: itsPlan,
    form: goalFormOf(record, itsPlan, goalNameOf(t, record), decimals, numUpTo),
  });
  const stored = storedOf(goal, plan);
  const [form, change] = useRecordForm<GoalForm>(stored.form, 'edited goal');

  /** What is to be sent: the edits in the goal as it is stored by now. */
  async function inputNow(): Promise<Outcome<GoalInput>> {
    const { data, error } = await fetchGoal(goal.id);
    if (error) return failed(error);
    const latest = data ? storedOf(data.goal, data.plan) : stored; // A deleted one is refused with its reason.
    const edited = { ...latest.form, ...changedFields(stored.form, form) };
    return succeeded(goalInputOf(goal, edited, goalDraftOf(goal.type, edited, latest), latest));
  }
  return { stored, form, change, inputNow };
}

/** Shown in the closed panel; a refusal opens it. */
const ADVANCED: readonly (keyof GoalForm)[] = ['lifeExpectancy', 'volatility', 'retirementReturn'];

function GoalEditor({ goal, plan }: { goal: Goal; plan: RetirementPlan | null }) {
  const t = useText();
  const leave = useLeaveScreen();
  const { saveGoal } = useApp();
  const { stored, form, change, inputNow } = useGoalForm(goal, plan);
  const { refuse, refusalOf } = useRefusal<keyof GoalForm>();
  const { busy, write } = useGoalWrite();
  const [advanced, setAdvanced] = useState(false);
  const draft = goalDraftOf(goal.type, form, stored);
  const fields: GoalFields = { form, onChange: change, refusalOf, busy };

  async function save() {
    const refusal = goalRefusalOf(goal.type, form, draft);
    if (refusal) {
      if (ADVANCED.includes(refusal.field)) setAdvanced(true);
      return refuse(refusal.field, t(refusal.reason));
    }
    await write(send, { done: t('goals.saved'), then: leave });
  }

  async function send() {
    const input = await inputNow();
    return input.error ? input : saveGoal(input.data);
  }

  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      <ArtField {...fields} template={goal.template} />
      <NameField {...fields} placeholder={t('goals.nameLabel')} />
      {goal.type !== 'EmergencyFund' && <OwnerField {...fields} />}
      <TargetFields {...fields} type={goal.type} draft={draft} />
      <StartDateField {...fields} />
      {goal.type !== 'Retirement' && <GoalDateField {...fields} name="targetDate" label="goals.dateLabel" />}
      <AmountField {...fields} name="contribution" label="goals.monthlyPlan" />
      <Disclosure title={t('goals.assumptions')} open={advanced} onToggle={() => setAdvanced(!advanced)}>
        <AdvancedFields {...fields} type={goal.type} draft={draft} />
      </Disclosure>
      <View style={styles.buttons}>
        <Button title={t(busy ? 'common.saving' : 'goals.save')} disabled={busy} onPress={save} />
        {goal.type !== 'EmergencyFund' && <GoalEnd goal={goal} busy={busy} write={write} />}
      </View>
    </KeyboardScrollView>
  );
}

type TargetFieldsProps = GoalFields & { type: Goal['type']; draft: GoalDraft };

function TargetFields({ type, draft, ...fields }: TargetFieldsProps) {
  switch (type) {
    case 'EmergencyFund':
      return <EmergencyFields {...fields} draft={draft} />;
    case 'Retirement':
      return <RetirementFields {...fields} draft={draft} />;
    case 'SaveUp':
      return <AmountField {...fields} name="amount" label="goals.amountLabel" />;
  }
}

function EmergencyFields({ draft, ...fields }: GoalFields & { draft: GoalDraft }) {
  const t = useText();
  const { money } = useApp();
  const { form, onChange } = fields;
  return (
    <>
      <AmountField
        {...fields}
        name="monthlyExpense"
        label="goals.ef.expenseLabel"
        hint="goals.ef.notHealth"
      />
      {!(draft.target > 0) && (
        <InfoBox tone="warning">
          <Text style={text.fine}>{t('goals.ef.provisional')}</Text>
        </InfoBox>
      )}
      <Field label={t('goals.ef.monthsLabel')}>
        <View style={styles.chips}>
          {COVERAGE_CHOICES.map((months) => (
            <Chip
              key={months}
              label={t('goals.ef.monthsShort', { n: months })}
              active={form.coverageMonths === months}
              onPress={() => onChange({ coverageMonths: months })}
            />
          ))}
        </View>
      </Field>
      {draft.target > 0 && (
        <View style={styles.derived}>
          <Text style={text.title}>{t('goals.ef.derivedTarget', { target: money(draft.target) })}</Text>
          <Disclaimer text={t('goals.targetDisclaimer')} />
        </View>
      )}
    </>
  );
}

function RetirementFields({ draft, ...fields }: GoalFields & { draft: GoalDraft }) {
  const t = useText();
  const { form, onChange } = fields;

  /** Who is retired has to plan for longer than today. */
  function setRetired(change: Partial<GoalForm>) {
    const outlived = change.retired && draft.age > 0 && draft.lifeExpectancy <= draft.age;
    onChange(outlived ? { ...change, lifeExpectancy: String(lifeExpectancyForRetired(draft.age)) } : change);
  }

  return (
    <>
      <AmountField {...fields} name="spending" label="goals.rt.spendingLabel" hint="goals.rt.spendingHint" />
      <AgeField {...fields} name="currentAge" label="goals.rt.currentAge" placeholder="30" />
      <RetiredField {...fields} onChange={setRetired} />
      {form.retired ? (
        <Text style={text.muted}>{t('goals.rt.retiredEditNote')}</Text>
      ) : (
        <View style={styles.derived}>
          <AgeField
            {...fields}
            name="retireAge"
            label="goals.rt.retireAge"
            placeholder="60"
            hint="goals.rt.retireAgeHint"
          />
          <RetirementDate date={draft.targetDate} />
        </View>
      )}
      <DerivedTarget target={draft.target} safeRate={draft.safeRate} />
    </>
  );
}

type GoalEndProps = { goal: Goal } & ReturnType<typeof useGoalWrite>;

/** Putting a goal away, or removing it for good. */
function GoalEnd({ goal, busy, write }: GoalEndProps) {
  const t = useText();
  const confirm = useConfirm();
  const { canManage, goalAllocations, setGoalArchived, deleteGoal } = useApp();
  /** The goal's page, which lies below this one, has nothing to show any more. */
  const leaveGoal = () => resetTo('/(tabs)/goals');

  /** Goals have percentages of what an asset is worth, also after the money of one was taken out. */
  const shares = goalAllocations.some(
    (row) => row.goal_id === goal.id && availablePercentOf(row.asset_id, goalAllocations, goal.id) < 100,
  );
  const withShares = (message: string) => (shares ? `${message}\n\n${t('goals.archiveShared')}` : message);

  async function archive() {
    const agreed = await confirm({
      title: t('goals.archiveTitle'),
      message: withShares(t('goals.archiveMsg')),
      confirmLabel: t('goals.archive'),
    });
    if (!agreed) return;
    await write(() => setGoalArchived(goal.id, true), { done: t('goals.archived'), then: leaveGoal });
  }

  async function remove() {
    const agreed = await confirm({
      title: t('goals.deleteTitle'),
      message: withShares(t('goals.deleteMsg')),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      danger: true,
    });
    if (agreed) await write(() => deleteGoal(goal.id), { done: t('goals.deleted'), then: leaveGoal });
  }

  return (
    <>
      <Button variant="ghost" title={t('goals.archive')} disabled={busy} onPress={archive} />
      {canManage ? (
        <TextLink danger title={t('goals.delete')} disabled={busy} onPress={() => void remove()} />
      ) : (
        <Text style={[text.muted, styles.note]}>{t('goals.deleteNeedManager')}</Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  derived: { gap: spacing.xs },
  buttons: { gap: buttonGap },
  note: { textAlign: 'center' },
});
