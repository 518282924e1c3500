import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { AssetImageField } from '@/ui/asset-image-field';
import { Checkbox } from '@/ui/choice';
import { CurrencySelectField } from '@/ui/currency-select-field';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import type { Refusal } from '@/ui/refusal';
import { colors, radius, spacing, text } from '@/ui/theme';

import { AssetCategoryField, AssetOwnerField } from './asset-fields';
import { type AssetForm, isForeign, type RefusableField } from './asset-form';

type AssetFormFieldsProps = {
  form: AssetForm;
  onChange: (form: AssetForm) => void;
  refusalOf: (field: RefusableField) => Refusal | undefined;
  /** Below the currency of a foreign-currency asset. */
  foreign: ReactNode;
  startDateHint?: string;
  /** Below the start date. */
  children?: ReactNode;
};

/** The fields that a new asset and a known one have in common. */
export function AssetFormFields({
  form,
  onChange,
  refusalOf,
  foreign,
  startDateHint,
  children,
}: AssetFormFieldsProps) {
  const t = useText();
  const change = (changes: Partial<AssetForm>) => onChange({ ...form, ...changes });
  return (
    <>
      <AssetImageField category={form.category} value={form.image} onChange={(image) => change({ image })} />
      <Field label={t('assetForm.name')} refusal={refusalOf('name')}>
        <Input
          value={form.name}
          onChangeText={(name) => change({ name })}
          placeholder={t('assetForm.namePh')}
          maxLength={200}
        />
      </Field>
      <Field label={t('assetForm.issuer')}>
        <Input
          value={form.brand}
          onChangeText={(brand) => change({ brand })}
          placeholder={t('assetForm.issuerPh')}
        />
      </Field>
      <Field label={t('assetDetail.assetType')}>
        <AssetCategoryField value={form.category} onChange={(category) => change({ category })} />
      </Field>
      {isForeign(form) && (
        <>
          <Field label={t('assetForm.currencyType')}>
            <CurrencySelectField value={form.fxCurrency} onChange={(fxCurrency) => change({ fxCurrency })} />
          </Field>
          {foreign}
        </>
      )}
      <Field label={t('assetForm.startDate')} hint={startDateHint}>
        <DateField value={form.startDate} onChange={(startDate) => change({ startDate })} />
      </Field>
      {children}
      <Field
        label={t('assetForm.owner')}
        hint={form.shared ? undefined : t('ownerSelect.seen')}
        refusal={refusalOf('owners')}
      >
        <AssetOwnerField shared={form.shared} ownerIds={form.ownerIds} onChange={change} />
      </Field>
      <Field label={t('assetForm.note')}>
        <Input
          multiline
          value={form.note}
          onChangeText={(note) => change({ note })}
          placeholder={t('assetForm.notePh')}
        />
      </Field>
      <LongTermRow checked={form.doNotSell} onChange={(doNotSell) => change({ doNotSell })} />
    </>
  );
}

function LongTermRow({ checked, onChange }: { checked: boolean; onChange: (checked: boolean) => void }) {
  const t = useText();
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      aria-label={t('assetForm.doNotSellLabel')}
      onPress={() => onChange(!checked)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Checkbox checked={checked} />
      <View style={styles.texts}>
        <Text style={text.title}>{t('assetForm.doNotSellLabel')}</Text>
        <Text style={text.fine}>{t('assetForm.doNotSellHint')}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: 12,
    padding: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
  },
  pressed: { backgroundColor: colors.cloud },
  texts: { flex: 1, gap: 2 },
});
