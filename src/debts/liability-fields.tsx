/*
 * Lays out the inputs for a debt, whether it is being created or edited. The whole form belongs to
 * the parent: every input shows a value from it and reports just the fields it changes, which the
 * parent must merge before the next render. Amounts, rate and term stay texts while they are typed
 * and become numbers later, in `detailsOf`. The category steers the layout, as a credit card has a
 * limit instead of a borrowed amount and shows neither a term nor an interest method.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { useDateFormat } from '@/core/date-pattern';
import type { LiabilityCategory } from '@/core/records';
import { onlyNumeric } from '@/core/typed-numbers';
import { OwnerSelectField } from '@/household/owner-select-field';
import { useText } from '@/i18n/text';
import { AssetImageField } from '@/ui/asset-image-field';
import { Chip } from '@/ui/badge';
import { LiabIcon } from '@/ui/category-icons';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import { MoneyInput } from '@/ui/money-input';
import type { Refusal } from '@/ui/refusal';
import { replacedByTyping } from '@/ui/replaced-text';
import { Switch } from '@/ui/switch';
import { TabBar } from '@/ui/tabs';
import { colors, spacing, text } from '@/ui/theme';

import { isSecuredByCategory } from './classification';
import { type LiabilityForm, withType } from './liability-form';
import { LiabilityCategoryField } from './liability-category-field';
import { lastDueDate, termToMonths } from './terms';

/** What a save can be refused for. */
export type RefusedField = 'name' | 'balance';

type LiabilityFieldsProps = {
  form: LiabilityForm;
  /**
   * Receives a partial form. Replacing the form with it instead of merging would lose the other
   * fields.
   */
  onChange: (changes: Partial<LiabilityForm>) => void;
  /**
   * Gives undefined for a field with nothing to complain about.
   */
  refusalOf: (field: RefusedField) => Refusal | undefined;
  /** Opened to put the balance right. */
  asksBalance?: boolean;
  /** For a new debt: whether a card gets a wallet in the spending space. */
  cardWallet?: { on: boolean; onChange: (on: boolean) => void };
};

/** The fields that new and edited debts share. */
export function LiabilityFields({
  form,
  onChange,
  refusalOf,
  asksBalance,
  cardWallet,
}: LiabilityFieldsProps) {
  const t = useText();
  const { members, baseCurrency } = useApp();
  const cur = currencyName(t, baseCurrency);
  // Hiding a field does not clear it: a term typed before the switch to a card is still there
  // after switching back. `detailsOf` leaves such leftovers out of what is stored for a card.
  const card = form.category === 'CreditCard';
  // The mere presence of `cardWallet` marks the debt as new, also for types that never show the
  // switch. A caller creating a debt must therefore pass it whatever the category is; without it
  // the placeholders for a new debt disappear and a card's date moves down.
  const fresh = cardWallet !== undefined;
  // A card has no term that begins: its first balance may be that of the last statement.
  const newCard = card && fresh;
  // Built once and placed in one of two spots below: right after the balance for a new card, whose
  // date belongs to that balance, and after the term for anything else. The two conditions are
  // opposites, so the field appears exactly once, and both spots edit the same `startDate`.
  const startDate = (
    <Field label={t(newCard ? 'flow.rebalance.date' : 'liabilityDetail.loanStart')}>
      <DateField value={form.startDate} onChange={(startDate) => onChange({ startDate })} />
    </Field>
  );
  // Choosing a type goes through `withType`, which may change the unit of the term as well, but
  // only while no term is typed. Switching an empty form from a mortgage to a car loan turns years
  // into months; with "2" typed, the unit stays.
  return (
    <>
      <AssetImageField
        value={form.image}
        onChange={(image) => onChange({ image })}
        renderDefault={(size, corner) => <TypeTile category={form.category} size={size} corner={corner} />}
        defaultLabel={t('liabilityForm.imageDefaultLabel')}
        caption={t('liabilityForm.imageCaption')}
        sheetTitle={t('liabilityForm.imageSheetTitle')}
      />
      <Field label={t('liabilityForm.name')} refusal={refusalOf('name')}>
        <Input
          value={form.name}
          onChangeText={(name) => onChange({ name })}
          placeholder={fresh ? t('liabilityForm.namePh') : undefined}
        />
      </Field>
      <Field label={t('liabilityDetail.debtType')}>
        <LiabilityCategoryField
          value={form.category}
          onChange={(category) => onChange(withType(category, form))}
        />
      </Field>
      {card && cardWallet && <CardWalletSwitch {...cardWallet} />}
      <Field label={t('liabilityForm.lender')}>
        <Input
          value={form.lender}
          onChangeText={(lender) => onChange({ lender })}
          placeholder={t('liabilityForm.lenderPh')}
        />
      </Field>
      <Field label={t('liabilityForm.reason')}>
        <Input
          value={form.reason}
          onChangeText={(reason) => onChange({ reason })}
          placeholder={t('liabilityForm.reasonPh')}
        />
      </Field>
      <Field label={t(card ? 'liabilityForm.cardLimit' : 'liabilityForm.original', { cur })}>
        <MoneyInput
          value={form.original}
          onChangeText={(original) => onChange({ original })}
          placeholder={card ? '0' : t('liabilityForm.originalPh')}
        />
      </Field>
      <Field label={t('liabilityForm.balance', { cur })} refusal={refusalOf('balance')}>
        <MoneyInput
          value={form.balance}
          onChangeText={(balance) => onChange({ balance })}
          placeholder={fresh ? t('liabilityForm.balancePh') : undefined}
          autoFocus={asksBalance}
        />
      </Field>
      {newCard && startDate}
      <Field label={t('liabilityForm.rate')} hint={t(card ? 'flow.card.rateHint' : 'liabilityForm.rateHint')}>
        <Input
          value={form.rate}
          onChangeText={(rate) => onChange({ rate: onlyNumeric(rate) })}
          keyboardType="decimal-pad"
          {...replacedByTyping}
          placeholder={fresh ? t('liabilityForm.ratePh') : undefined}
        />
      </Field>
      {!card && (
        <Field label={t('liabilityDetail.interestMethod')}>
          <Chips>
            <Chip
              label={t('liabilityDetail.interestReducing')}
              active={form.method === 'Reducing'}
              onPress={() => onChange({ method: 'Reducing' })}
            />
            <Chip
              label={t('liabilityDetail.interestFlat')}
              active={form.method === 'Flat'}
              onPress={() => onChange({ method: 'Flat' })}
            />
          </Chips>
        </Field>
      )}
      <SecuredField form={form} onChange={onChange} />
      {!card && <TermField form={form} onChange={onChange} />}
      {!newCard && startDate}
      <Field
        label={t('liabilityForm.whoBears')}
        hint={form.ownerId === null ? undefined : t('ownerSelect.seen')}
      >
        <OwnerSelectField
          members={members}
          value={form.ownerId}
          onChange={(ownerId) => onChange({ ownerId })}
          label={t('liabilityForm.whoBears')}
          sharedSub={t('liabilityForm.sharedSub')}
          memberSub={t('liabilityForm.memberSub')}
        />
      </Field>
      <Field label={t('liabilityForm.note')}>
        <Input
          value={form.notes}
          onChangeText={(notes) => onChange({ notes })}
          placeholder={t('liabilityForm.notePh')}
          multiline
        />
      </Field>
    </>
  );
}

type PartProps = Pick<LiabilityFieldsProps, 'form' | 'onChange'>;

/**
 * Has three states, not two: null leaves the decision to the category, while true and false
 * overrule it. The automatic hint names what the present category implies and so follows a change
 * of type. A manual choice survives such a change, because `withType` does not touch `secured`.
 */
function SecuredField({ form, onChange }: PartProps) {
  const t = useText();
  const guess = t(isSecuredByCategory(form.category) ? 'debtReport.secured' : 'debtReport.unsecured');
  // `as const` keeps the pairs as tuples with literal keys, so that `t` and `onChange` get exact
  // types rather than a mix of string, boolean and null.
  const choices = [
    [null, 'liabilityForm.securedAuto'],
    [true, 'debtReport.secured'],
    [false, 'debtReport.unsecured'],
  ] as const;
  return (
    <Field
      label={t('liabilityForm.securedLabel')}
      hint={
        form.secured === null
          ? t('liabilityForm.securedAutoHint', { guess })
          : t('liabilityForm.securedManualHint')
      }
    >
      <Chips>
        {choices.map(([secured, label]) => (
          <Chip
            key={label}
            label={t(label)}
            active={form.secured === secured}
            onPress={() => onChange({ secured })}
          />
        ))}
      </Chips>
    </Field>
  );
}

/** Names the last due date: 10 months are easily taken for 10 years. */
function TermField({ form, onChange }: PartProps) {
  const t = useText();
  const dateText = useDateFormat();
  // Switching the unit changes the placeholder and what the number means, but does not convert it:
  // "2" years become "2" months.
  const years = form.termUnit === 'year';
  // Worked out anew from what is typed, so the hint follows the start date, the number and the
  // unit at once. "2,5" years count as 30 months from the start date. Without an end date there is
  // no hint.
  const end = lastDueDate(form.startDate, termToMonths(form.term, form.termUnit));
  return (
    <Field
      label={t('liabilityForm.term')}
      hint={end ? t('liabilityForm.termEnd', { date: dateText(end) }) : undefined}
    >
      <View style={styles.term}>
        <View style={styles.half}>
          <Input
            value={form.term}
            onChangeText={(term) => onChange({ term: onlyNumeric(term) })}
            keyboardType="decimal-pad"
            {...replacedByTyping}
            placeholder={t(years ? 'liabilityForm.termPhYear' : 'liabilityForm.termPhMonth')}
          />
        </View>
        <View style={styles.half}>
          <TabBar
            tabs={[
              { key: 'year', label: t('liabilityForm.unitYear') },
              { key: 'month', label: t('liabilityForm.unitMonth') },
            ]}
            active={form.termUnit}
            onChange={(termUnit) => onChange({ termUnit })}
          />
        </View>
      </View>
    </Field>
  );
}

/**
 * The answer lives with the caller and not in the form, so it is not among the details that
 * `detailsOf` returns. Whoever saves the debt has to read it separately.
 */
function CardWalletSwitch({ on, onChange }: { on: boolean; onChange: (on: boolean) => void }) {
  const t = useText();
  return (
    <View style={styles.wallet}>
      <View style={styles.texts}>
        <Text style={text.title}>{t('liabilityForm.cardWallet')}</Text>
        <Text style={text.fine}>{t('liabilityForm.cardWalletSub')}</Text>
      </View>
      <Switch label={t('liabilityForm.cardWallet')} value={on} onChange={onChange} />
    </View>
  );
}

type TypeTileProps = { category: LiabilityCategory; size: number; corner: number };

/**
 * Stands in for a picture while none is chosen. The image field dictates size and corner, and the
 * icon takes 42% of the size, rounded to a whole number: 21 in a tile of 50.
 */
function TypeTile({ category, size, corner }: TypeTileProps) {
  return (
    <View style={[styles.tile, { width: size, height: size, borderRadius: corner }]}>
      <LiabIcon category={category} size={Math.round(size * 0.42)} />
    </View>
  );
}

/**
 * A const is not hoisted like the functions above. They may still use it, as they read it when
 * they render, after the module has been evaluated; the same holds for `styles`.
 */
const Chips = ({ children }: { children: ReactNode }) => <View style={styles.chips}>{children}</View>;

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  term: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  half: { flex: 1 },
  wallet: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  tile: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.neutral },
});
