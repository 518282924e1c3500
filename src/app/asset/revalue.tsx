import { useLocalSearchParams } from 'expo-router';
import { Text } from 'react-native';

import { revalueAsset } from '@/assets/asset-requests';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { exact } from '@/core/exact';
import { useKeptState } from '@/core/kept-form';
import { useToday } from '@/core/present-day';
import { isActive } from '@/core/records';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { DifferenceChoice } from '@/ledger/difference-choice';
import { AssetSelectField } from '@/ledger/entity-pickers';
import { ValueAtRate } from '@/ledger/value-at-rate';
import { mayBeMoved, seemsMoved } from '@/ledger/value-rules';
import { EmptyState } from '@/ui/empty-state';
import { Field } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ModalPage, SaveButtons } from '@/ui/modal-page';
import { MoneyInput } from '@/ui/money-input';
import { useRefusal } from '@/ui/refusal';
import { text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

/** `earned` is what the person was about to record as money in: it adds to today's value. */
type RevalueParams = { assetId?: string; earned?: string };

export default function RevalueAsset() {
  const { assetId, earned } = useLocalSearchParams<RevalueParams>();
  return (
    <RightGate modal title="revalue.title" need="write">
      <TypedAmounts>
        <RevalueForm key={assetId} assetId={assetId} earned={earned} />
      </TypedAmounts>
    </RightGate>
  );
}

/** Without an asset the person picks one. */
function RevalueForm({ assetId, earned }: RevalueParams) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const { refuse, refusalOf } = useRefusal<'value'>();
  const { busy, write } = useWrite();
  const { assets, liveAssets, baseCurrency, money } = useApp();
  const decimals = useMoneyDecimals();
  const [typed, setTyped] = useKeptState('new value', () => {
    const held = earned && liveAssets.find(({ id }) => id === assetId);
    return held ? moneyInputFromNumber(held.current_value + moneyInputToNumber(earned), decimals) : '';
  });
  const active = assets.filter(isActive);
  // What is worth most may change while the value is typed.
  const [selectedId, setSelectedId] = useKeptState('revalued asset', () => assetId ?? active[0]?.id);
  const stored = active.find(({ id }) => id === selectedId);
  const live = stored && liveAssets.find(({ id }) => id === stored.id);
  const isKnown = assets.some(({ id }) => id === assetId);
  const today = useToday();
  const [chosen, choose] = useKeptState<boolean | null>('money moved', () => (earned ? false : null));
  const newValue = moneyInputToNumber(typed);
  const isTyped = typed.trim() !== '';
  const asks = live !== undefined && mayBeMoved(live, isTyped ? newValue : live.current_value, baseCurrency);
  const moved = asks && (chosen ?? seemsMoved(live, newValue, today));

  function save() {
    if (!stored || !live) return showToast(t('cashflowSheet.noAsset'), 'error');
    if (!isTyped) return refuse('value', t('revalue.invalidValue'));
    // The person types today's value; the stored one contains the entries still to come.
    const value = exact(newValue + stored.current_value - live.current_value);
    if (value < 0) return refuse('value', t('errors.db.assetScheduled'));
    return write(() => revalueAsset(stored.id, value, moved), { done: t('common.saved'), then: leave });
  }

  return (
    <ModalPage title={t('revalue.title')} onClose={leave}>
      {assetId === undefined && (
        <AssetSelectField
          label={t('revalue.pickAsset')}
          assets={liveAssets.filter(isActive)}
          selectedId={stored?.id ?? null}
          onSelect={setSelectedId}
        />
      )}
      {assetId !== undefined && !stored && (
        <EmptyState image={SYSTEM.warning} title={t(isKnown ? 'revalue.closed' : 'assetDetail.notFound')} />
      )}
      {live && (
        <InfoBox>
          <Text style={text.muted}>{t('revalue.currentValue')}</Text>
          <FitText style={text.h2}>{money(live.current_value)}</FitText>
          <Text style={text.fine}>{t('revalue.principalLine', { value: money(live.principal) })}</Text>
        </InfoBox>
      )}
      <Field
        label={t('revalue.newValueLabel', { cur: currencyName(t, baseCurrency) })}
        hint={t(asks ? 'revalue.accountHint' : 'revalue.hint')}
        refusal={refusalOf('value')}
      >
        <MoneyInput value={typed} onChangeText={setTyped} placeholder="0" />
      </Field>
      {live && <ValueAtRate assetId={live.id} value={typed} onChange={setTyped} />}
      {asks && isTyped && newValue !== live.current_value && (
        <DifferenceChoice asset={live} moved={moved} onChoose={choose} />
      )}
      <SaveButtons title={t('revalue.save')} busy={busy} onSave={save} onCancel={leave} />
    </ModalPage>
  );
}
