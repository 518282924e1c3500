/*
 * Lists the facts of an entry as rows of label and value. A row that doesn't apply becomes false
 * or null in its place in the list, so the order of the rows is fixed here and nowhere else. The
 * wallets and the asset come with a picture, and the asset and the debt open their own pages when
 * pressed. The ties may arrive later than the entry, and a placeholder stands in for them until
 * then.
 */
import { useRouter } from 'expo-router';

import { useApp } from '@/core/app-state';
import { useDayFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { AssetThumb } from '@/ledger/thumbs';
import { isWealthWithdrawal } from '@/spending/cards';
import { useHf } from '@/spending/hf-provider';
import { walletLook } from '@/spending/looks';
import type { Txn } from '@/spending/records';
import { isScheduled } from '@/spending/totals';
import { type InfoRow, InfoRows } from '@/ui/info-rows';

import { useCategoryView } from './category-view';
import { HfLookThumb } from './looks/look-glyph';
import { useRecordedBy } from './recorded-by';
import type { TxnTies } from './txn-ties';

/**
 * One size for wallets and assets, so that their rows match.
 */
const PICTURE = 24;

/** What is known of an entry beside its amount, note and tags. */
export function TxnFacts({ txn, ties: { asset, debt, waiting } }: { txn: Txn; ties: TxnTies }) {
  const t = useText();
  const router = useRouter();
  const formatDay = useDayFormat();
  const today = useToday();
  const { money } = useApp();
  const recordedBy = useRecordedBy();
  const { walletById, includeInWealth } = useHf();
  const categoryView = useCategoryView();
  const { kind, occurred_on: day } = txn;
  const transfer = kind === 'transfer';

  // Gives null for an id that is null or belongs to no known wallet. That is how the row for the
  // receiving wallet vanishes from an entry that has none, without asking for its kind.
  function walletRow(label: string, id: string | null): InfoRow | null {
    const wallet = walletById.get(id ?? '');
    if (!wallet) return null;
    // Falsy for a wallet in use, so the name then stands without the tag.
    const archived = wallet.archived_at && t('flow.wallet.archivedTag');
    return {
      label,
      value: dotted(wallet.name, archived),
      picture: <HfLookThumb look={walletLook(wallet)} avatarUrl={wallet.avatar_url} size={PICTURE} />,
    };
  }

  const date = formatDay(day);
  // Used by the asset's row and by the placeholder, so the label stays the same when the asset
  // arrives.
  const assetLabel = isWealthWithdrawal(txn) ? 'flow.detail.fromAsset' : 'flow.detail.asset';
  // While the ties are awaited, `debt_payment_id` tells which of the two labels the placeholder
  // gets. Interest is shown only for an expense that has some. The last row speaks up only for the
  // exception: wealth includes the spending, but this entry, which is no transfer, is left out of
  // it.
  return (
    <InfoRows
      rows={[
        {
          label: t('flow.detail.date'),
          value: dotted(date, isScheduled(txn, today) && t('flow.scheduled.badge')),
        },
        walletRow(t(transfer ? 'flow.add.from' : 'flow.add.wallet'), txn.wallet_id),
        walletRow(t('flow.add.to'), txn.to_wallet_id),
        !transfer && { label: t('flow.add.category'), value: categoryView(txn.category_id).name },
        asset !== undefined && {
          label: t(assetLabel),
          value: asset.name,
          picture: <AssetThumb asset={asset} size={PICTURE} />,
          onPress: () => router.push({ pathname: '/asset/[id]', params: { id: asset.id } }),
        },
        debt !== undefined && {
          label: t('flow.detail.debt'),
          value: debt.name,
          onPress: () => router.push({ pathname: '/liability/[id]', params: { id: debt.id } }),
        },
        // Its place is kept, or what stands below would move when it comes.
        waiting && { label: t(txn.debt_payment_id ? 'flow.detail.debt' : assetLabel), value: '…' },
        kind === 'expense' &&
          txn.debt_interest > 0 && {
            label: t('flow.debtLink.interest'),
            value: money(txn.debt_interest),
            figure: true,
          },
        { label: t('flow.location.label'), value: txn.location },
        { label: t('flow.detail.by'), value: recordedBy(txn) },
        includeInWealth &&
          !transfer &&
          !txn.in_wealth && { label: t('flow.add.inWealth'), value: t('flow.detail.no') },
      ]}
    />
  );
}
