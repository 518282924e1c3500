import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';

import { useSpaceChange } from './space-change';

type ToSpendingProps = { size?: 'sm'; onLeave?: () => void };

/** For whoever means a coffee or their wages, which have no place in the household's books. */
export function ToSpending({ size, onLeave }: ToSpendingProps) {
  const t = useText();
  const changeTo = useSpaceChange();

  function leave() {
    onLeave?.();
    changeTo('flow');
  }

  return <Button variant="ghost" size={size} title={t('txn.toSpending')} onPress={leave} />;
}
