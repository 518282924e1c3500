import { useState } from 'react';

import { useApp } from '@/core/app-state';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { useConfirm } from '@/ui/confirm';

import { restInDoubt } from './value-rules';

/** Asks whether an asset was sold completely, though its price leaves a rest of the value on file; null without an answer. */
export function useSoldAllQuestion(): (name: string, rest: number) => Promise<boolean | null> {
  const t = useText();
  const { money } = useApp();
  const confirm = useConfirm();
  return (name, rest) =>
    confirm({
      title: t('txn.soldAllTitle', { name }),
      message: t('txn.soldAllMsg', { rest: money(rest) }),
      confirmLabel: t('txn.soldAllYes'),
      cancelLabel: t('txn.soldAllNo'),
    });
}

/**
 * Gives by how much less than on file an asset was sold, if that was all of it, else 0; null without an answer. The repeat of
 * a sale that may be stored says the same again, whatever the asset is worth by then.
 */
export function useSoldForLess(unanswered: boolean): (asset: Asset, price: number) => Promise<number | null> {
  const ask = useSoldAllQuestion();
  const [said, setSaid] = useState<{ id: string; price: number; less: number } | null>(null);
  return async (asset, price) => {
    if (unanswered && said?.id === asset.id && said.price === price) return said.less;
    const rest = restInDoubt(asset, price);
    const all = rest > 0 && (await ask(asset.name, rest));
    if (all === null) return null;
    const less = all ? rest : 0;
    setSaid({ id: asset.id, price, less });
    return less;
  };
}
