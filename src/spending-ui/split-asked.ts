import type { AssetLinks } from '@/spending/asset-links';
import { useHf } from '@/spending/hf-provider';
import type { SplitAsked } from '@/spending/income-split';
import { useLoanIds, useSystemCatIds, useSystemIds } from '@/spending/system-categories';

/** All that `incomeSplit` has to know of the wallets in view, but for the period. */
export function useSplitAsked(assets: AssetLinks['data']): Omit<SplitAsked, 'range'> {
  const { scopeIds: wallets, fundWalletIds: fundWallets } = useHf();
  const withdrawn = useSystemCatIds('withdraw');
  const loans = useLoanIds();
  const system = useSystemIds();
  return { wallets, fundWallets, loans, withdrawn, assets, ...system };
}
