import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import type { incomeSplit } from '@/spending/income-split';
import { text } from '@/ui/theme';

type Split = Pick<ReturnType<typeof incomeSplit>, 'left' | 'otherIn' | 'received'>;

/** Where less than nothing is left of an income: what else came in and may have paid for it. */
export function BesidesIncome({ split: { left, otherIn, received } }: { split: Split }) {
  const t = useText();
  const { money } = useApp();
  if (left >= 0) return null;
  return (
    <>
      {otherIn > 0 && (
        <Text style={text.fine}>{t('flow.overview.otherInExcluded', { amount: money(otherIn) })}</Text>
      )}
      {received > 0 && (
        <Text style={text.fine}>{t('flow.overview.receivedExcluded', { amount: money(received) })}</Text>
      )}
    </>
  );
}
