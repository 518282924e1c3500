import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { exact } from '@/core/exact';
import { useText } from '@/i18n/text';
import type { incomeSplit } from '@/spending/income-split';
import { text } from '@/ui/theme';

type Split = Pick<ReturnType<typeof incomeSplit>, 'left' | 'otherIn' | 'received'>;

/** Where less than nothing is left of an income: what else came in and may have paid for it. */
export function BesidesIncome({ split: { left, otherIn, received } }: { split: Split }) {
  const t = useText();
  const { money } = useApp();
  const besides = exact(Math.max(0, otherIn) + received);
  if (left >= 0 || besides === 0) return null;
  return <Text style={text.fine}>{t('flow.invest.besidesIncome', { amount: money(besides) })}</Text>;
}
