import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { TextLink } from '@/ui/text-link';

import { beginEntry, useSpaceChange } from './space-change';

type ToSpendingProps = {
  size?: 'sm' | 'link';
  /** What has been typed of an entry, which goes on there. */
  amount?: number;
  onLeave?: () => void;
};

/** For whoever means a coffee or their wages, which have no place in the household's books. */
export function ToSpending({ size, amount, onLeave }: ToSpendingProps) {
  const t = useText();
  const changeTo = useSpaceChange();

  function leave() {
    onLeave?.();
    if (amount !== undefined) beginEntry(amount);
    changeTo('flow');
  }

  if (size === 'link') return <TextLink atStart title={t('txn.toSpending')} onPress={leave} />;
  return <Button variant="ghost" size={size} title={t('txn.toSpending')} onPress={leave} />;
}
