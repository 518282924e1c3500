/*
 * Passes a translated hint to Hint, with an action to press only where the caller gives a handler.
 */
import { useText } from '@/i18n/text';
import { Hint } from '@/spending-ui/hint';

/** Where money from an asset is recorded. */
export function WithdrawalHint({ onFromAsset }: { onFromAsset?: () => void }) {
  const t = useText();
  const action = onFromAsset && { title: t('cashflow.moneyOut'), onPress: onFromAsset };
  return <Hint text={t('flow.invest.withdrawHint')} action={action} />;
}
