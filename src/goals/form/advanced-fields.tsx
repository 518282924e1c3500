import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import type { Goal } from '@/core/records';
import { type TextKey, useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { Checkbox } from '@/ui/choice';
import { Field, Input } from '@/ui/field';
import { InfoBox } from '@/ui/info-box';
import { KEYS_WITH_MINUS } from '@/ui/money-input';
import { replacedByTyping } from '@/ui/replaced-text';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { realReturnOf } from '../retirement';
import { SAFE_SUCCESS } from '../simulated-markets';
import { volatilityPresetOf } from '../simulation';
import { VOLATILITY_CHOICES } from '../volatility-choices';
import type { GoalDraft } from './goal-form';
import { AgeField, type GoalFields } from './goal-fields';

type AdvancedFieldsProps = GoalFields & { type: Goal['type']; draft: GoalDraft };

/** What the sums assume; most people never touch it. */
export function AdvancedFields({ type, draft, ...fields }: AdvancedFieldsProps) {
  const t = useText();
  const { num } = useNumberFormat();
  const retirement = type === 'Retirement';
  return (
    <>
      <RateField
        {...fields}
        name="expectedReturn"
        label="goals.expectedReturn"
        placeholder="8"
        hint={t('goals.expectedReturnNote')}
      />
      {!retirement && <TodayMoneyRow {...fields} />}
      {(retirement || fields.form.todayMoney) && (
        <RateField
          {...fields}
          name="inflation"
          label="goals.rt.inflationLabel"
          placeholder="4"
          hint={t('goals.rt.inflationNote', {
            real: num(realReturnOf(draft.expectedReturn, draft.inflation), 2),
          })}
        />
      )}
      {retirement && (
        <>
          <AgeField
            {...fields}
            name="lifeExpectancy"
            label="goals.rt.lifeLabel"
            placeholder="85"
            hint="goals.rt.lifeNote"
          />
          <VolatilityField {...fields} volatility={draft.volatility} />
          <RateField
            {...fields}
            name="retirementReturn"
            label="goals.rt.retReturnLabel"
            placeholder={t('goals.rt.retReturnPlaceholder')}
            hint={t('goals.rt.retReturnNote')}
            signed
          />
          <SafeRate draft={draft} />
        </>
      )}
    </>
  );
}

type RateFieldProps = GoalFields & {
  name: 'expectedReturn' | 'inflation' | 'retirementReturn';
  label: TextKey;
  placeholder: string;
  hint: string;
  /** May be below zero. */
  signed?: boolean;
};

function RateField({ name, label, placeholder, hint, signed = false, ...fields }: RateFieldProps) {
  const t = useText();
  const { form, onChange, refusalOf, busy } = fields;
  return (
    <Field label={t(label)} hint={hint} refusal={refusalOf(name)}>
      <Input
        value={form[name]}
        onChangeText={(typed) => onChange({ [name]: typed })}
        placeholder={placeholder}
        keyboardType={signed ? KEYS_WITH_MINUS : 'decimal-pad'}
        {...replacedByTyping}
        editable={!busy}
      />
    </Field>
  );
}

function TodayMoneyRow({ form, onChange, busy }: GoalFields) {
  const t = useText();
  return (
    <Pressable
      role="checkbox"
      aria-checked={form.todayMoney}
      disabled={busy}
      onPress={() => onChange({ todayMoney: !form.todayMoney })}
      style={({ pressed }) => [styles.switch, pressed && styles.pressed]}
    >
      <View style={styles.texts}>
        <Text style={text.title}>{t('goals.todayMoneyLabel')}</Text>
        <Text style={text.fine}>{t('goals.todayMoneyNote')}</Text>
      </View>
      <Checkbox checked={form.todayMoney} />
    </Pressable>
  );
}

function VolatilityField({ volatility, onChange, busy }: GoalFields & { volatility: number }) {
  const t = useText();
  const { numUpTo } = useNumberFormat();
  return (
    <View style={styles.group}>
      <Field label={t('goals.rt.volatilityLabel')} hint={t('goals.rt.volatilityNote')}>
        <View style={styles.chips}>
          {VOLATILITY_CHOICES.map(({ label, v }) => (
            <Chip
              key={v}
              label={t(label, { v })}
              active={volatility === v}
              onPress={() => !busy && onChange({ volatility: String(v) })}
            />
          ))}
          {volatilityPresetOf(volatility) === null && (
            <Chip label={t('goals.rt.volCurrent', { v: numUpTo(volatility, 2) })} active onPress={() => {}} />
          )}
        </View>
      </Field>
      <InfoBox tone="warning">
        <Text style={text.fine}>{t('goals.rt.volatilityWarn')}</Text>
      </InfoBox>
    </View>
  );
}

function SafeRate({ draft: { safeRate, drawingYears } }: { draft: GoalDraft }) {
  const t = useText();
  const { num } = useNumberFormat();
  return (
    <InfoBox tone="mint">
      <Text style={text.title}>{t('goals.rt.safeRateLabel')}</Text>
      <Text style={styles.rate}>{t('goals.rt.safeRateValue', { rate: num(safeRate, 2) })}</Text>
      <Text style={text.fine}>
        {t('goals.rt.safeRateNote', {
          years: drawingYears,
          pct: Math.round(SAFE_SUCCESS * 100),
          times: safeRate > 0 ? Math.round(100 / safeRate) : '—',
        })}
      </Text>
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  switch: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, gap: 2 },
  group: { gap: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  rate: { fontSize: font.h3, fontFamily: fontFamily.bold, color: colors.forest },
});
