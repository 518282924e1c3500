import { useRouter } from 'expo-router';

import { useApp } from '@/core/app-state';
import { useKeptState } from '@/core/kept-form';
import {
  type GoalForm,
  goalDraftOf,
  goalInputOf,
  goalRefusalOf,
  newGoalForm,
  withUsualPlan,
} from '@/goals/form/goal-form';
import { NewGoalForm } from '@/goals/form/new-goal-form';
import { TemplatePicker } from '@/goals/form/template-picker';
import { useGoalWrite } from '@/goals/goal-write';
import type { GOAL_TEMPLATES } from '@/goals/templates';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useNewForm } from '@/ledger/new-form';
import { PageForm } from '@/ui/page-form';
import { useRefusal } from '@/ui/refusal';

export default function NewGoal() {
  return (
    <RightGate title="goals.createTitle" need="write">
      <TypedAmounts>
        <PageForm>
          <Wizard />
        </PageForm>
      </TypedAmounts>
    </RightGate>
  );
}

type Template = (typeof GOAL_TEMPLATES)[number];

/** First what the goal is for, then the little that it needs. */
function Wizard() {
  const t = useText();
  const router = useRouter();
  const { goals, saveGoal } = useApp();
  const [template, setTemplate] = useKeptState<Template | null>('new goal template', () => null);
  const [typed, setTyped] = useNewForm(newGoalForm, 'new goal');
  const { refuse, refusalOf } = useRefusal<keyof GoalForm>();
  const { busy, write } = useGoalWrite();
  const retirement = goals.find(({ type }) => type === 'Retirement');

  const openGoal = (id: string) => router.replace({ pathname: '/goal/[id]', params: { id } });
  const change = (fields: Partial<GoalForm>) => setTyped((form) => ({ ...form, ...fields }));

  function pick(picked: Template) {
    // A household has one retirement plan.
    if (picked.goalType === 'Retirement' && retirement) return openGoal(retirement.id);
    if (typed.name.trim() === '') change({ name: t(`goals.tpl.${picked.id}.title`) });
    setTemplate(picked);
  }

  if (!template) return <TemplatePicker hasRetirement={retirement !== undefined} onPick={pick} />;

  const kind = { type: template.goalType, template: template.id };
  const form = withUsualPlan(typed);
  const draft = goalDraftOf(kind.type, form);

  async function create() {
    const refusal = goalRefusalOf(kind.type, form, draft);
    if (refusal) return refuse(refusal.field, t(refusal.reason));
    await write(() => saveGoal(goalInputOf(kind, form, draft)), {
      then: ({ id }) => openGoal(id),
      failure: 'goals.createFailed',
    });
  }

  return (
    <NewGoalForm
      form={typed}
      onChange={change}
      refusalOf={refusalOf}
      busy={busy}
      template={template}
      draft={draft}
      onChangeType={() => setTemplate(null)}
      onCreate={create}
    />
  );
}
