import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { fetchFormerImports } from '@/spending/import-requests';
import type { Wallet } from '@/spending/records';
import { Hint } from '@/spending-ui/hint';

/** A wallet made after the day of an entry may contain it already, until somebody has said what the wallet held. */
export function YoungerWallet({ wallet, date }: { wallet: Wallet; date: string }) {
  const t = useText();
  const { data, waiting } = useRead('former imports', fetchFormerImports);
  if (waiting || date <= (data?.said.get(wallet.id) ?? '')) return null;
  return <Hint text={t('flow.add.beforeWallet', { wallet: wallet.name })} />;
}
