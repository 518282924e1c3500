/*
 * Offers to close an asset once it is empty, or shows the box of a closed one; StatusBox does the
 * asking and setAssetClosed the saving.
 */
import { useApp } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { StatusBox } from '@/ledger/status-box';
import { canCloseAsset } from '@/ledger/value-rules';

import { firstEntryDay, setAssetClosed } from './asset-requests';

/** Takes an asset with its value of today. */
export function AssetStatusBox({ asset }: { asset: Asset }) {
  const t = useText();
  const { assets, canWrite } = useApp();
  const today = useToday();
  const { id, name, status, current_value: live } = asset;
  const closed = status === 'Closed';
  // The prop carries the value of today, the app's list the one on record; both go into the check
  // below. An id missing from the list counts as 0.
  const stored = assets.find((record) => record.id === id)?.current_value ?? 0;
  const empty = !closed && canWrite && canCloseAsset(stored, live);
  // One that never held anything was not sold.
  const entered = useRead(empty ? id : null, () => firstEntryDay(id, today));
  // A past valuation settles it at once. Otherwise the box stays away until the read has found a
  // first entry.
  const emptied = empty && (asset.revalued_at !== null || Boolean(entered.data));
  if (!closed && !emptied) return null;
  return (
    <StatusBox
      of="assetDetail"
      name={name}
      closed={closed}
      closeBody={t('assetDetail.closeBody')}
      closeQuestion={t('assetDetail.closeConfirmMsg')}
      setClosed={(next) => setAssetClosed(id, next)}
    />
  );
}
