import { useState } from 'react';

import { useDateFormat } from '@/core/date-pattern';
import type { Asset } from '@/core/records';
import { resetTo } from '@/core/routes';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { fetchAssetFlowDirs } from '@/spending/wealth-requests';
import { useConfirm } from '@/ui/confirm';
import { useFailedWrite } from '@/ui/failed-write';
import { SYSTEM } from '@/ui/illustrations';
import { TextLink } from '@/ui/text-link';
import { useWrite } from '@/ui/write';

import { deleteAsset, firstEntryDay } from './asset-requests';

/** Deletes an asset, unless closed books need it, after telling what goes with it. */
export function AssetRemoval({ asset }: { asset: Asset }) {
  const t = useText();
  const confirm = useConfirm();
  const formatDate = useDateFormat();
  const failedWrite = useFailedWrite();
  const { lastClosed, deletionWayOut } = useLedgerLock();
  const { busy, write } = useWrite();
  const [checking, setChecking] = useState(false);
  const { id, name } = asset;

  async function remove() {
    setChecking(true);
    const [closed, linked] = await Promise.all([
      lastClosed === null ? null : firstEntryDay(id, lastClosed),
      fetchAssetFlowDirs(id),
    ]);
    setChecking(false);
    if (closed?.error) return failedWrite(closed.error);
    if (closed?.data)
      return confirm({
        title: t('assetForm.deleteBlockedTitle'),
        message: [
          t('assetForm.deleteBlockedMsg', { date: formatDate(lastClosed) }),
          ...deletionWayOut(closed.data),
        ].join('\n\n'),
        image: SYSTEM.warning,
        confirmLabel: t('common.gotIt'),
        dismissOnly: true,
      });
    const count = linked.data?.size ?? 0;
    const agreed = await confirm({
      title: t('assetForm.deleteTitle'),
      message:
        count > 0 ? t('assetForm.deleteMsgLinked', { name, count }) : t('assetForm.deleteMsg', { name }),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
      danger: true,
    });
    // All that lies below this screen shows the asset too, and would say that it is gone.
    if (agreed)
      await write(() => deleteAsset(asset), { then: () => resetTo('/(tabs)/holdings'), atOnce: true });
  }

  return (
    <TextLink
      danger
      title={t('assetForm.deleteAsset')}
      disabled={checking || busy}
      onPress={() => void remove()}
    />
  );
}
