import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Liability } from '@/core/records';
import { moneyInputToNumber, onlyNumeric, parsePercentInput } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { type CardTerms, linkCardWallet } from '@/spending/card-requests';
import { cardDebtFromOpening } from '@/spending/cards';
import type { Wallet } from '@/spending/records';
import { Button } from '@/ui/button';
import { FieldRow } from '@/ui/choice';
import { ChoiceRow } from '@/ui/choice-row';
import { Field, Input } from '@/ui/field';
import { MoneyInput } from '@/ui/money-input';
import { RadioGroup } from '@/ui/radio-group';
import { replacedByTyping } from '@/ui/replaced-text';
import { SelectField } from '@/ui/select-field';
import { buttonGap, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

// A credit-card wallet and a card debt that are linked show the same balance owed.

type TypedCardTerms = { limit: string; rate: string; lender: string };

export const EMPTY_TERMS: TypedCardTerms = { limit: '', rate: '', lender: '' };

export function termsOf({ limit, rate, lender }: TypedCardTerms): CardTerms {
  return {
    limit: limit.trim() ? moneyInputToNumber(limit) : null,
    rate: parsePercentInput(rate),
    lender,
  };
}

/** What is owed on a card wallet today; nothing on one in credit. */
export function walletDebtOf({ balance }: Pick<Wallet, 'balance'>): number {
  return cardDebtFromOpening(balance);
}

/** Balances differ from half a cent on. */
export function debtsDisagree(walletDebt: number, wealthDebt: number): boolean {
  return Math.abs(walletDebt - wealthDebt) >= 0.005;
}

type CardTermsFieldsProps = { value: TypedCardTerms; onChange: (terms: TypedCardTerms) => void };

export function CardTermsFields({ value, onChange }: CardTermsFieldsProps) {
  const t = useText();
  return (
    <>
      <View style={styles.terms}>
        <FieldRow>
          <Field label={t('flow.card.limit')}>
            <MoneyInput
              value={value.limit}
              onChangeText={(limit) => onChange({ ...value, limit })}
              placeholder="0"
            />
          </Field>
          <Field label={t('flow.card.rate')}>
            <Input
              value={value.rate}
              onChangeText={(rate) => onChange({ ...value, rate: onlyNumeric(rate) })}
              keyboardType="decimal-pad"
              {...replacedByTyping}
              placeholder="0"
            />
          </Field>
        </FieldRow>
        {/* Below both: their boxes stand on one line. */}
        <Text style={text.smallPrint}>{t('flow.card.rateHint')}</Text>
      </View>
      <Field label={t('flow.card.lender')}>
        <Input
          value={value.lender}
          onChangeText={(lender) => onChange({ ...value, lender })}
          placeholder={t('flow.card.lenderPh')}
        />
      </Field>
    </>
  );
}

/** Whose balance holds for both. */
export type Keep = 'wallet' | 'wealth';

type KeepChoiceProps = {
  walletDebt: number;
  wealthDebt: number;
  value: Keep;
  onChange: (keep: Keep) => void;
};

export function KeepChoice({ walletDebt, wealthDebt, value, onChange }: KeepChoiceProps) {
  const t = useText();
  const { money } = useApp();
  return (
    <RadioGroup label={t('flow.card.keepTitle')} style={styles.keep}>
      <Text style={text.title}>{t('flow.card.keepTitle')}</Text>
      <ChoiceRow
        title={t('flow.card.keepWallet', { amount: money(walletDebt) })}
        sub={t('flow.card.keepWalletSub')}
        chosen={value === 'wallet'}
        onPress={() => onChange('wallet')}
      />
      <ChoiceRow
        title={t('flow.card.keepWealth', { amount: money(wealthDebt) })}
        sub={t('flow.card.keepWealthSub')}
        chosen={value === 'wealth'}
        onPress={() => onChange('wealth')}
      />
    </RadioGroup>
  );
}

type CardLinkStepProps = {
  wallet: Pick<Wallet, 'id' | 'balance'>;
  /** Card debts as they are today, which no wallet follows yet. */
  freeCards: readonly Liability[];
  onBack: () => void;
  /** Closes the sheet. Both ledgers are read anew without its help. */
  onDone: () => void;
};

/** The page of a wallet's sheet that links a card with a debt, old or new. */
export function CardLinkStep({ wallet, freeCards, onBack, onDone }: CardLinkStepProps) {
  const t = useText();
  const { money } = useApp();
  const { busy, write } = useWrite();
  const [mode, setMode] = useState<'existing' | 'new'>(freeCards.length > 0 ? 'existing' : 'new');
  const [cardId, setCardId] = useState(freeCards[0]?.id);
  const [keep, setKeep] = useState<Keep>('wallet');
  const [terms, setTerms] = useState(EMPTY_TERMS);

  const card = mode === 'existing' ? freeCards.find(({ id }) => id === cardId) : undefined;
  const walletDebt = walletDebtOf(wallet);
  const wealthDebt = card?.current_balance ?? walletDebt;
  const disagree = debtsDisagree(walletDebt, wealthDebt);

  const link = () =>
    write(
      () =>
        linkCardWallet({
          walletId: wallet.id,
          mode,
          liabilityId: card?.id,
          keep: disagree ? keep : 'wealth',
          terms: termsOf(terms),
        }),
      { done: t('flow.card.linkedDone'), then: onDone, atOnce: true },
    );

  const existing = {
    value: 'existing',
    title: t('flow.card.modeExisting'),
    sub: t('flow.card.linkExistingSub'),
  } as const;
  const fresh = {
    value: 'new',
    title: t('flow.card.modeNew'),
    sub: t('flow.card.linkNewSub', { amount: money(walletDebt) }),
  } as const;
  return (
    <>
      <SelectField
        label={t('flow.card.linkHow')}
        value={mode}
        options={freeCards.length > 0 ? [existing, fresh] : [fresh]}
        onChange={setMode}
      />
      {mode === 'existing' && (
        <SelectField
          label={t('flow.card.pickCard')}
          value={card?.id ?? ''}
          options={freeCards.map((free) => ({
            value: free.id,
            title: free.name,
            sub: money(free.current_balance),
          }))}
          onChange={setCardId}
        />
      )}
      {disagree && (
        <KeepChoice walletDebt={walletDebt} wealthDebt={wealthDebt} value={keep} onChange={setKeep} />
      )}
      <CardTermsFields value={terms} onChange={setTerms} />
      <Text style={text.fine}>{t('flow.card.linkNote')}</Text>
      <View style={styles.buttons}>
        <Button
          title={t('flow.card.linkBtn')}
          disabled={busy || (mode === 'existing' && !card)}
          onPress={link}
        />
        <Button variant="ghost" title={t('common.back')} disabled={busy} onPress={onBack} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  terms: { gap: spacing.sm },
  keep: { gap: spacing.sm },
  buttons: { gap: buttonGap },
});
