import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { revalueAsset } from '@/assets/asset-requests';
import { useApp } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { exact } from '@/core/exact';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { AssetSelectField } from '@/ledger/entity-pickers';
import { Button, EmptyState, Field, FitText, ModalHeader, MoneyInput } from '@/ui';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useRefusal } from '@/ui/refusal';
import { buttonGap, spacing, text } from '@/ui/theme';
import { ToastHost, useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

export default function RevalueAsset() {
  const { assetId } = useLocalSearchParams<{ assetId?: string }>();
  const { baseCurrency } = useApp();
  return (
    <RightGate modal title="revalue.title" need="write">
      {/* An amount typed in a former currency would be saved as this one's. */}
      <RevalueForm key={`${assetId} ${baseCurrency}`} assetId={assetId} />
    </RightGate>
  );
}

/** Without an asset the person picks one. */
function RevalueForm({ assetId }: { assetId?: string }) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const { refuse, refusalOf } = useRefusal<'value'>();
  const { busy, write } = useWrite();
  const { assets, liveAssets, baseCurrency, money } = useApp();
  const [chosenId, setChosenId] = useState<string | null>(null);
  const [typed, setTyped] = useState('');

  const active = assets.filter(({ status }) => status === 'Active');
  const selectedId = assetId ?? chosenId ?? active[0]?.id;
  const stored = active.find(({ id }) => id === selectedId);
  const live = stored && liveAssets.find(({ id }) => id === stored.id);
  const closed = !stored && assets.some(({ id }) => id === assetId);

  function save() {
    if (!stored || !live) return showToast(t('cashflowSheet.noAsset'), 'error');
    if (typed.trim() === '') return refuse('value', t('revalue.invalidValue'));
    // The person types today's value; the stored one contains the entries still to come.
    const value = exact(moneyInputToNumber(typed) + stored.current_value - live.current_value);
    return write(() => revalueAsset(stored.id, value), { done: t('common.saved'), then: leave });
  }

  return (
    <View style={styles.screen}>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <ModalHeader title={t('revalue.title')} onClose={leave} />
        {assetId === undefined && (
          <AssetSelectField
            label={t('revalue.pickAsset')}
            assets={liveAssets.filter(({ status }) => status === 'Active')}
            selectedId={stored?.id ?? null}
            onSelect={setChosenId}
          />
        )}
        {closed && <EmptyState image={SYSTEM.warning} title={t('revalue.closed')} />}
        {live && (
          <InfoBox>
            <Text style={text.muted}>{t('revalue.currentValue')}</Text>
            <FitText style={[text.h2, text.num]}>{money(live.current_value)}</FitText>
            <Text style={text.fine}>{t('revalue.principalLine', { value: money(live.principal) })}</Text>
          </InfoBox>
        )}
        <Field
          label={t('revalue.newValueLabel', { cur: currencyName(t, baseCurrency) })}
          hint={t('revalue.hint')}
          refusal={refusalOf('value')}
        >
          <MoneyInput value={typed} onChangeText={setTyped} placeholder="0" />
        </Field>
        <View style={styles.buttons}>
          <Button title={t(busy ? 'common.saving' : 'revalue.save')} disabled={busy} onPress={save} />
          <Button variant="ghost" title={t('common.cancel')} onPress={leave} />
        </View>
      </KeyboardScrollView>
      <ToastHost />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  buttons: { gap: buttonGap },
});
