import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { canCloseAsset } from '@/ledger/value-rules';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { firstEntryDay, setAssetClosed } from './asset-requests';

/** Offers to close an empty asset, and to open a closed one again. */
export function AssetStatusBox({ asset }: { asset: Asset }) {
  const t = useText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { assets, canWrite } = useApp();
  const today = useToday();
  const closed = asset.status === 'Closed';
  const stored = assets.find(({ id }) => id === asset.id);
  const empty = !closed && canWrite && canCloseAsset(stored?.current_value ?? 0, asset.current_value);
  // One that never held anything was not sold.
  const entered = useRead(empty ? asset.id : null, () => firstEntryDay(asset.id, today));
  const emptied = empty && (asset.revalued_at !== null || Boolean(entered.data));

  async function close() {
    const agreed = await confirm({
      title: t('assetDetail.closeConfirmTitle', { name: asset.name }),
      message: t('assetDetail.closeConfirmMsg'),
      image: SYSTEM.warning,
      confirmLabel: t('assetDetail.closeBtn'),
    });
    if (agreed) await write(() => setAssetClosed(asset.id, true), { done: t('assetDetail.closedOk') });
  }

  const reopen = () => write(() => setAssetClosed(asset.id, false), { done: t('assetDetail.reopenedOk') });

  if (!closed && !emptied) return null;
  return (
    <InfoBox tone={closed ? 'neutral' : 'mint'}>
      <Text style={text.title}>{t(closed ? 'assetDetail.closedTitle' : 'assetDetail.closeTitle')}</Text>
      <Text style={text.fine}>{t(closed ? 'assetDetail.closedBody' : 'assetDetail.closeBody')}</Text>
      {canWrite && (
        <Button
          size="sm"
          variant={closed ? 'ghost' : 'primary'}
          title={t(closed ? 'assetDetail.reopenBtn' : 'assetDetail.closeBtn')}
          disabled={busy}
          onPress={closed ? reopen : close}
          style={styles.button}
        />
      )}
    </InfoBox>
  );
}

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
