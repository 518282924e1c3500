import { Text } from 'react-native';

import { AssetFormFields } from '@/assets/asset-form-fields';
import {
  type AssetForm,
  assetFormProblem,
  currencyOf,
  isForeign,
  newAssetForm,
  ownersIn,
  type RefusableField,
} from '@/assets/asset-form';
import { createPicturedAsset } from '@/assets/asset-requests';
import { useConvertedAmount } from '@/assets/converted-amount';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { useDateFormat } from '@/core/date-pattern';
import { fxBaseAmount, useFxQuote } from '@/core/exchange-rate';
import { useKeptState } from '@/core/kept-form';
import { useToday } from '@/core/present-day';
import type { Family } from '@/core/records';
import { isFutureDate } from '@/core/today';
import { moneyInputFromNumber, moneyInputToNumber, parseDecimalOrZero } from '@/core/typed-numbers';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { openingDateFor, useLedgerLock } from '@/ledger/ledger-lock';
import { useNewForm } from '@/ledger/new-form';
import { Field, Input } from '@/ui/field';
import { FxRateNote } from '@/ui/fx-rate-note';
import { avatarUrlOf, photoIn, photoSaid } from '@/ui/image-choice';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ModalPage, SaveButtons } from '@/ui/modal-page';
import { MoneyInput } from '@/ui/money-input';
import { useRefusal } from '@/ui/refusal';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function NewAsset() {
  const { family } = useApp();
  return (
    <RightGate modal title="assetForm.newTitle" need="write">
      {family && (
        <TypedAmounts>
          <NewAssetForm family={family} />
        </TypedAmounts>
      )}
    </RightGate>
  );
}

function NewAssetForm({ family }: { family: Family }) {
  const t = useText();
  const leave = useLeaveScreen();
  const { refuse, refusalOf } = useRefusal<RefusableField | 'quantity' | 'value'>();
  const { busy, write } = useWrite();
  const { members, baseCurrency } = useApp();
  const decimals = useMoneyDecimals();
  const today = useToday();
  const [form, setForm] = useNewForm(() => newAssetForm(baseCurrency), 'new asset');
  const [foreignAmount, setForeignAmount] = useKeptState('new foreign amount', () => '');

  const foreign = isForeign(form);
  const { fxCurrency } = form;
  const quantity = foreign ? parseDecimalOrZero(foreignAmount) : 0;
  const fx = useFxQuote(fxCurrency, baseCurrency, foreign);
  const rate = fxCurrency === baseCurrency ? 1 : (fx.quote?.rate ?? 0);
  const converted = fxBaseAmount(quantity, rate, decimals);
  const value = useConvertedAmount(
    converted > 0 ? moneyInputFromNumber(converted, decimals) : null,
    moneyInputFromNumber(quantity, decimals),
  );
  const startingValue = moneyInputToNumber(value.amount);
  // The value that the rate gives would be missing.
  const awaitsRate = fx.loading && quantity > 0 && value.amount.trim() === '';

  function save() {
    const ownerIds = ownersIn(form, members);
    const problem = assetFormProblem(form, ownerIds);
    if (problem) return refuse(problem[0], t(problem[1]));
    if (foreign && quantity === 0) return refuse('quantity', t('assetForm.noFxMsg', { cur: fxCurrency }));
    if (foreign && value.amount.trim() === '') {
      const emptied = value.differs; // The rate is known.
      return refuse(
        'value',
        emptied ? t('errors.db.amountPositive') : t('fx.failed', { from: fxCurrency, to: baseCurrency }),
      );
    }
    const asset = {
      ...form,
      familyId: family.id,
      currency: currencyOf(form, baseCurrency),
      ownerIds,
      value: startingValue,
      // Money that the household counts in has no quantity besides its value.
      foreignAmount: foreign && fxCurrency !== baseCurrency ? quantity : null,
      notes: form.note,
      avatarUrl: avatarUrlOf(form.image) ?? null,
    };
    return write(() => createPicturedAsset(asset, photoIn(form.image)), {
      done: photoSaid(t, 'common.created'),
      then: leave,
      failure: 'assetForm.createErr',
    });
  }

  return (
    <ModalPage title={t('assetForm.newTitle')} onClose={leave}>
      <AssetFormFields
        form={form}
        onChange={setForm}
        refusalOf={refusalOf}
        startDateHint={t('assetForm.startDateHint')}
        foreign={
          <Field
            label={t('assetForm.fxAmount', { cur: fxCurrency })}
            hint={t('assetForm.fxAmountHint', { cur: fxCurrency })}
            refusal={refusalOf('quantity')}
          >
            <Input
              value={foreignAmount}
              onChangeText={setForeignAmount}
              placeholder={t('assetForm.fxAmountPh', { cur: fxCurrency })}
              keyboardType="decimal-pad"
            />
          </Field>
        }
      >
        {(startingValue > 0 || quantity > 0) && <OpeningDateNote startDate={form.startDate} />}
        <Field
          label={t('assetForm.initialValue', { cur: currencyName(t, baseCurrency) })}
          hint={
            foreign
              ? t('assetForm.initialValueHintForeign', { cur: baseCurrency })
              : t(valueHintOf(form, today))
          }
          refusal={refusalOf('value')}
        >
          <MoneyInput value={value.amount} onChangeText={value.type} placeholder="0" />
        </Field>
        {foreign && fxCurrency !== baseCurrency && (
          <FxRateNote
            from={fxCurrency}
            to={baseCurrency}
            fx={fx}
            showApply={value.differs}
            onApply={value.apply}
            pastDate={form.startDate < today ? form.startDate : null}
          />
        )}
      </AssetFormFields>
      <SaveButtons
        title={t('assetForm.saveNew')}
        busy={busy}
        disabled={awaitsRate}
        onSave={save}
        onCancel={leave}
      />
    </ModalPage>
  );
}

function valueHintOf({ category, startDate }: AssetForm, today: string) {
  if (category === 'Insurance') return 'assetForm.policyValueHint';
  return startDate < today ? 'assetForm.earlierValueHint' : 'assetForm.initialValueHint';
}

/** Closed books take nothing in: the starting value is recorded right after them. */
function OpeningDateNote({ startDate }: { startDate: string }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { lastClosed } = useLedgerLock();
  const { date, shifted } = openingDateFor(startDate, lastClosed);
  if (!shifted) return null;
  return (
    <InfoBox tone="warning">
      <Text style={text.fine}>
        {t('assetForm.openDateShifted', { closed: formatDate(lastClosed), open: formatDate(date) })}
        {isFutureDate(date) && ` ${t('assetForm.openDateAhead', { date: formatDate(date) })}`}
      </Text>
    </InfoBox>
  );
}
