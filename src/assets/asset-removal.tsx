import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { RecordRemoval } from '@/ledger/record-removal';
import { fetchAssetFlowDirs } from '@/spending/wealth-requests';

import { deleteAsset, firstEntryDay } from './asset-requests';

export function AssetRemoval({ asset }: { asset: Asset }) {
  const t = useText();
  const { id, name, status } = asset;
  const needed = status === 'Closed' ? 'assetForm.deleteBlockedClosedMsg' : 'assetForm.deleteBlockedMsg';

  async function question() {
    const count = (await fetchAssetFlowDirs(id)).data?.size ?? 0;
    return {
      title: t('assetForm.deleteTitle'),
      message:
        count > 0 ? t('assetForm.deleteMsgLinked', { name, count }) : t('assetForm.deleteMsg', { name }),
      cancelLabel: t('common.keep'),
    };
  }

  return (
    <RecordRemoval
      label={t('assetForm.deleteAsset')}
      firstNeeded={(lastClosed) => firstEntryDay(id, lastClosed)}
      needed={{ title: 'assetForm.deleteBlockedTitle', message: needed }}
      question={question}
      onDelete={() => deleteAsset(asset)}
    />
  );
}
