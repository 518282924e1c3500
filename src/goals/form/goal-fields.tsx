import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import type { Goal } from '@/core/records';
import { onlyDigits } from '@/core/typed-numbers';
import { OwnerSelectField } from '@/household/owner-select-field';
import { type TextKey, useText } from '@/i18n/text';
import { AssetImageField } from '@/ui/asset-image-field';
import { Chip } from '@/ui/badge';
import { DateField } from '@/ui/date-field';
import { Disclaimer } from '@/ui/disclaimer';
import { Field, Input } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { MoneyInput } from '@/ui/money-input';
import { GOAL_SETS } from '@/ui/picture-sets';
import type { Refusal } from '@/ui/refusal';
import { replacedByTyping } from '@/ui/replaced-text';
import { colors, spacing, text } from '@/ui/theme';

import { goalIconOf } from '../templates';
import type { GoalForm } from './goal-form';

/** What every field of a goal's form takes. */
export type GoalFields = {
  form: GoalForm;
  onChange: (change: Partial<GoalForm>) => void;
  refusalOf: (field: keyof GoalForm) => Refusal | undefined;
  /** The form is being saved. */
  busy: boolean;
};

export function ArtField({ form, onChange, template }: GoalFields & Pick<Goal, 'template'>) {
  const t = useText();
  return (
    <AssetImageField
      value={form.art}
      onChange={(art) => onChange({ art })}
      sets={GOAL_SETS}
      allowUpload={false}
      defaultLabel={t('goals.artDefault')}
      caption={t('goals.artCaption')}
      sheetTitle={t('goals.artSheetTitle')}
      renderDefault={(size, borderRadius) => (
        <View style={[styles.art, { width: size, height: size, borderRadius }]}>
          <Icon name={goalIconOf(template)} size={Math.round(size / 2)} color={colors.forest} />
        </View>
      )}
    />
  );
}

export function NameField({
  form,
  onChange,
  refusalOf,
  busy,
  placeholder,
}: GoalFields & { placeholder: string }) {
  const t = useText();
  return (
    <Field label={t('goals.nameLabel')} refusal={refusalOf('name')}>
      <Input
        value={form.name}
        onChangeText={(name) => onChange({ name })}
        placeholder={placeholder}
        editable={!busy}
        maxLength={200}
      />
    </Field>
  );
}

export function OwnerField({ form, onChange }: GoalFields) {
  const t = useText();
  const { members } = useApp();
  return (
    <Field label={t('goals.ownerLabel')} hint={t('goals.ownerScopeNote')}>
      <OwnerSelectField
        members={members}
        value={form.ownerId}
        onChange={(ownerId) => onChange({ ownerId })}
        label={t('goals.ownerLabel')}
        sharedLabel={t('goals.ofFamily')}
        sharedSub=""
        memberSub=""
      />
    </Field>
  );
}

type AmountName = 'amount' | 'spending' | 'monthlyExpense' | 'contribution';
type AmountFieldProps = GoalFields & { name: AmountName; label: TextKey; hint?: TextKey };

export function AmountField({ name, label, hint, form, onChange, refusalOf, busy }: AmountFieldProps) {
  const t = useText();
  return (
    <Field label={t(label)} hint={hint && t(hint)} refusal={refusalOf(name)}>
      <MoneyInput
        value={form[name]}
        onChangeText={(typed) => onChange({ [name]: typed })}
        placeholder="0"
        editable={!busy}
      />
    </Field>
  );
}

type AgeName = 'currentAge' | 'retireAge' | 'lifeExpectancy';
type AgeFieldProps = GoalFields & { name: AgeName; label: TextKey; placeholder: string; hint?: TextKey };

export function AgeField({ name, label, placeholder, hint, ...fields }: AgeFieldProps) {
  const t = useText();
  const { form, onChange, refusalOf, busy } = fields;
  return (
    <Field label={t(label)} hint={hint && t(hint)} refusal={refusalOf(name)}>
      <Input
        value={form[name]}
        onChangeText={(typed) => onChange({ [name]: onlyDigits(typed).slice(0, 3) })}
        placeholder={placeholder}
        keyboardType="number-pad"
        {...replacedByTyping}
        editable={!busy}
      />
    </Field>
  );
}

type DateName = 'startDate' | 'targetDate';
type GoalDateFieldProps = GoalFields & { name: DateName; label: TextKey; hint?: TextKey };

export function GoalDateField({ name, label, hint, form, onChange, refusalOf }: GoalDateFieldProps) {
  const t = useText();
  return (
    <Field label={t(label)} hint={hint && t(hint)} refusal={refusalOf(name)}>
      <DateField value={form[name]} onChange={(date) => onChange({ [name]: date })} />
    </Field>
  );
}

export function StartDateField(fields: GoalFields) {
  return (
    <GoalDateField {...fields} name="startDate" label="goals.startDateLabel" hint="goals.startDateHint" />
  );
}

/** The question on which the other fields of a retirement hang. */
export function RetiredField({ form, onChange }: GoalFields) {
  const t = useText();
  return (
    <Field label={t('goals.rt.retiredQ')}>
      <View style={styles.chips}>
        <Chip
          label={t('goals.rt.notRetired')}
          active={!form.retired}
          onPress={() => onChange({ retired: false })}
        />
        <Chip
          label={t('goals.rt.retired')}
          active={form.retired}
          onPress={() => onChange({ retired: true })}
        />
      </View>
    </Field>
  );
}

/** The date that follows from the ages. */
export function RetirementDate({ date }: { date: string | null }) {
  const t = useText();
  const dateText = useDateFormat();
  return date && <Text style={text.muted}>{t('goals.rt.retireDate', { date: dateText(date) })}</Text>;
}

type DerivedTargetProps = { target: number; safeRate: number };

/** What a retirement comes to, once the spending is known. */
export function DerivedTarget({ target, safeRate }: DerivedTargetProps) {
  const t = useText();
  const { money } = useApp();
  if (!(target > 0)) return null;
  const times = safeRate > 0 ? Math.round(100 / safeRate) : '—';
  return (
    <View style={styles.derived}>
      <Text style={text.title}>{t('goals.rt.derivedTarget', { target: money(target), times })}</Text>
      <Disclaimer text={t('goals.targetDisclaimer')} />
    </View>
  );
}

const styles = StyleSheet.create({
  art: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.mint },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  derived: { gap: spacing.xs },
});
