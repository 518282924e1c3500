import type { ComponentProps } from 'react';

import { isActive } from '@/core/records';
import { useText } from '@/i18n/text';
import { useWalletItems } from '@/spending/labels';
import { SearchPicker } from '@/spending-ui/search-picker';

import { fromAsset, invested, walletChoices, withWallet } from './entry-form';
import type { Entry } from './use-entry';

type WalletFieldProps = Pick<ComponentProps<typeof SearchPicker>, 'opener'> & {
  entry: Entry;
  /** The wallet that receives a transfer. */
  target?: boolean;
  /** Records in Wealth what comes from an asset there. */
  onFromAsset?: () => void;
};

/** The wallet of an entry, or the other one of a transfer. */
export function WalletField({ entry, target = false, opener, onFromAsset }: WalletFieldProps) {
  const { form, facts, stored, books, change } = entry;
  const t = useText();
  const items = useWalletItems()(walletChoices(books, stored));
  const label = target ? 'flow.add.to' : form.kind === 'transfer' ? 'flow.add.from' : 'flow.add.wallet';

  /** Who moves money to or from their savings looks for them here. */
  function withAsset() {
    if (opener || stored || !books.canWrite || !books.assets.some(isActive)) return undefined;
    if (target) return facts.ownWallet ? () => change(invested(books)) : undefined;
    const receives = form.toWalletId === null || form.toWalletId === fromAsset(form, books).walletId;
    return form.kind === 'transfer' && receives ? onFromAsset : undefined;
  }

  return (
    <SearchPicker
      label={opener ? undefined : t(label)}
      opener={opener}
      placeholder={t('flow.add.walletPh')}
      title={t('flow.wallet.pickTitle')}
      searchPlaceholder={t('flow.add.walletSearch')}
      disabled={facts.readOnly}
      items={target ? items.filter(({ id }) => id !== form.walletId) : items}
      selectedId={target ? form.toWalletId : form.walletId}
      onSelect={(id) =>
        change((latest) => (target ? { toWalletId: id } : withWallet(latest, id, books, stored !== null)))
      }
      addLabel={t('flow.add.otherAsset')}
      onAdd={withAsset()}
    />
  );
}
