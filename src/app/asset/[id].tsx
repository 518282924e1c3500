import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AssetInfoSheet } from '@/assets/asset-info-sheet';
import { AssetStatusBox } from '@/assets/asset-status-box';
import { AssetBasis, AssetHead } from '@/assets/asset-summary';
import { fetchCashflows } from '@/assets/cashflow-requests';
import { CashflowSheet } from '@/assets/cashflow-sheet';
import { CostBasisSheet } from '@/assets/cost-basis-sheet';
import { kindLabel, noteOf, walletKeys } from '@/assets/txn-rights';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflows } from '@/core/demo-source';
import { dotted } from '@/core/dotted';
import { useRead } from '@/core/read';
import type { Asset, Cashflow } from '@/core/records';
import { RecordGate } from '@/household/record-gate';
import { RoleNotice } from '@/household/role-notice';
import { useText } from '@/i18n/text';
import { HistoryPane, useHistory } from '@/ledger/history-pane';
import { countsBesideFirst } from '@/ledger/monthly-flows';
import { type AssetFlowDirection, fetchAssetFlowDirs } from '@/spending/wealth-requests';
import { Icon } from '@/ui/icon';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { DetailSplit } from '@/ui/split';
import { colors, spacing, text } from '@/ui/theme';

export default function AssetDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { liveAssets } = useApp();
  return (
    <RecordGate
      title="tabs.assets"
      need="read"
      record={liveAssets.find((asset) => asset.id === id)}
      missing="assetDetail.notFound"
    >
      {(asset) => <AssetPage asset={asset} />}
    </RecordGate>
  );
}

function AssetPage({ asset }: { asset: Asset }) {
  const { canWrite } = useApp();
  const [open, setOpen] = useState<'entry' | 'info' | 'basis' | null>(null);
  const close = () => setOpen(null);
  const recordable = canWrite && asset.status !== 'Closed';
  const correct = recordable ? () => setOpen('basis') : undefined;
  return (
    <>
      <Stack.Screen options={{ title: asset.name }} />
      <DetailSplit
        leftFramed
        contentContainerStyle={styles.column}
        left={
          <>
            <AssetHead asset={asset} onCorrect={correct} />
            <AssetBasis asset={asset} onReset={correct} />
            <AssetActions
              asset={asset}
              onEntry={recordable ? () => setOpen('entry') : undefined}
              onDetails={() => setOpen('info')}
            />
            <AssetStatusBox asset={asset} />
            <RoleNotice />
          </>
        }
        right={<AssetHistory assetId={asset.id} />}
      />
      <CashflowSheet visible={open === 'entry'} onClose={close} presetAssetId={asset.id} />
      <AssetInfoSheet asset={asset} visible={open === 'info'} onClose={close} />
      <CostBasisSheet asset={asset} visible={open === 'basis'} onClose={close} />
    </>
  );
}

type AssetActionsProps = {
  asset: Asset;
  /** Where money may be recorded: for an open asset and somebody who may write. */
  onEntry?: () => void;
  onDetails: () => void;
};

function AssetActions({ asset: { id }, onEntry, onDetails }: AssetActionsProps) {
  const t = useText();
  const router = useRouter();
  const { canWrite } = useApp();
  return (
    <RoundActions>
      {onEntry && (
        <RoundAction
          icon={<Icon name="Plus" color={colors.forest} />}
          label={t('assetDetail.transaction')}
          onPress={onEntry}
        />
      )}
      {onEntry && (
        <RoundAction
          icon={<Icon name="TrendUp" color={colors.forest} />}
          label={t('assetDetail.revalue')}
          onPress={() => router.push({ pathname: '/asset/revalue', params: { assetId: id } })}
        />
      )}
      {canWrite && (
        <RoundAction
          icon={<Icon name="PencilSimple" color={colors.forest} />}
          label={t('common.edit')}
          onPress={() => router.push({ pathname: '/asset/edit', params: { id } })}
        />
      )}
      <RoundAction
        icon={<Icon name="Info" color={colors.forest} />}
        label={t('assetDetail.details')}
        onPress={onDetails}
      />
    </RoundActions>
  );
}

function AssetHistory({ assetId }: { assetId: string }) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { liabilities } = useApp();
  const history = useHistory(
    assetId,
    (range) => fetchCashflows([assetId], range),
    (range) => demoCashflows([assetId], range),
  );
  const wallets = useRead(
    assetId,
    () => fetchAssetFlowDirs(assetId),
    () => new Map<string, AssetFlowDirection>(),
  );

  const walletOf = ({ id }: Cashflow) => wallets.data?.get(id);

  function subtitleFor(entry: Cashflow) {
    const direction = walletOf(entry);
    if (direction) return t(walletKeys[direction]);
    const debt = liabilities.find(({ id }) => id === entry.liability_id);
    return dotted(noteOf(entry, t) ?? t(kindLabel(entry)), debt?.name);
  }

  return (
    <View style={styles.history}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('assetDetail.history')}
      </Text>
      <HistoryPane
        history={history}
        counts={countsBesideFirst}
        titleFor={({ date }) => formatDate(date)}
        subtitleFor={subtitleFor}
        line3For={(entry) => walletOf(entry) && entry.note}
        onPress={({ id }) => router.push({ pathname: '/txn/[id]', params: { id } })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: spacing.lg }, history: { gap: spacing.md } });
