import { useApp } from '@/core/app-state';
import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { EntryAmount } from '@/ui/entry-amount';
import { colors } from '@/ui/theme';

import type { EntryFacts } from './entry-facts';
import type { EntryForm } from './entry-form';

type AmountHeadProps = { form: EntryForm; facts: EntryFacts; onPress: () => void };

export function AmountHead({ form: { kind }, facts: { amount, readOnly }, onPress }: AmountHeadProps) {
  const t = useText();
  const locale = useNumberLocale();
  const { money, baseCurrency } = useApp();
  // What is being typed must be seen, somebody else's figure only while balances show.
  const shown = readOnly ? money(amount) : formatCurrency(amount, baseCurrency, locale);
  return (
    <EntryAmount
      label={t(`flow.add.${kind}`)}
      amount={shown}
      color={kind === 'income' ? colors.positive : undefined}
      a11y={t('flow.edit.changeAmount')}
      onPress={readOnly ? undefined : onPress}
    />
  );
}
