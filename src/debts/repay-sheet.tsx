/*
 * Shows the form for a payment against one debt and saves it. The outer component wraps an inner
 * form, whose state is split in three: the movement form, the interest share and the source of the
 * money. Pressing the button runs one chain: validate, check the date's lock, await soldForLess
 * and wasOwed, then write. A refusal or a null answer ends the chain, so payDebt is called only
 * when all of them have passed.
 */
import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { useKeptState } from '@/core/kept-form';
import type { Liability } from '@/core/records';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { AssetSelectField } from '@/ledger/entity-pickers';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useNewForm } from '@/ledger/new-form';
import { useSoldForLess } from '@/ledger/sold-all';
import { walletPaymentHint } from '@/spending/cards';
import { useOwnWallets } from '@/spending/own-wallets';
import { Button } from '@/ui/button';
import { ChoiceRow } from '@/ui/choice-row';
import { Field } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { KeptSheet } from '@/ui/kept-sheet';
import { MoneyInput } from '@/ui/money-input';
import { RadioGroup } from '@/ui/radio-group';
import { Sheet } from '@/ui/sheet';
import { colors, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { mayOweMore, useWasOwed } from './card-bill';
import { payDebt } from './debt-requests';
import { MonthInterest } from './month-interest';
import { MovementFields, newMovement, useAssetChoices, useMovementRefusal } from './movement-fields';
import { validatePayment } from './payments';

type RepaySheetProps = {
  /** As stored: what is scheduled is already paid. */
  liability: Liability;
  visible: boolean;
  onClose: () => void;
};

/**
 * The spread hands visible and onClose to KeptSheet. The form inside gets the close function that
 * KeptSheet supplies, not the caller's onClose.
 */
export function RepaySheet({ liability, ...sheet }: RepaySheetProps) {
  return (
    <KeptSheet name="repayment" {...sheet}>
      {(close) => (
        <TypedAmounts>
          <OpenSheet liability={liability} onClose={close} />
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

/**
 * Takes no visible flag: its Sheet is shown for as long as this component is mounted.
 */
function OpenSheet({ liability, onClose }: Omit<RepaySheetProps, 'visible'>) {
  const t = useText();
  const { refuseFor, refuseDate, refusalOf } = useMovementRefusal();
  const { baseCurrency, liveLiabilities } = useApp();
  const { isLocked } = useLedgerLock();
  const { busy, unanswered, write } = useWrite();
  const assets = useAssetChoices();
  const wallets = useOwnWallets();
  const [interest, setInterest] = useKeptState('repaid interest', () => '');
  const [form, setForm] = useNewForm(() => newMovement(assets), 'repayment');
  // Reads the new form and so must come after it: a form that begins with an asset pays from that
  // asset, one without begins on cash.
  const [source, setSource] = useKeptState<'asset' | 'cash'>('repaid from', () =>
    form.assetId ? 'asset' : 'cash',
  );
  const soldForLess = useSoldForLess(unanswered);
  const wasOwed = useWasOwed(unanswered);
  // Merges into the form of the current render, so fields that change together belong in one call;
  // a second call from the same render would start from the old form again.
  const change = (changes: Partial<typeof form>) => setForm({ ...form, ...changes });
  const asset = assets.find(({ id }) => id === form.assetId);

  async function pay() {
    const storedBalance = liability.current_balance;
    // The stored balance already has scheduled payments taken off, so it can be lower than
    // today's: with 100 owed and 30 scheduled, stored is 70. A debt that is not in the live list
    // counts with its stored balance.
    const owedToday = liveLiabilities.find(({ id }) => id === liability.id)?.current_balance ?? storedBalance;
    // Only the two balances vary between calls, so a second pass applies the other rules again.
    // While unanswered is set, the stored balance and the asset's value held here are kept out of
    // the check.
    const check = (stored: number, live: number) =>
      validatePayment({
        amountDigits: form.amount,
        interestDigits: interest,
        source,
        assetId: asset?.id ?? null,
        storedBalance: unanswered ? Infinity : stored,
        liveBalance: live,
        assetValue: unanswered ? null : (asset?.current_value ?? null),
      });
    const known = check(storedBalance, owedToday);
    // An overpayment is not refused at once if mayOweMore allows for a higher debt. The second
    // check lifts both limits with Infinity: 120 against 100 owed then passes, though another rule
    // can still refuse it.
    const isMore = !known.ok && known.error === 'overpay' && mayOweMore(liability, owedToday);
    const checked = isMore ? check(Infinity, Infinity) : known;
    if (!checked.ok) {
      const at = { owed: storedBalance, held: asset?.current_value ?? 0 };
      return refuseFor(checked.error, at);
    }
    if (!unanswered && isLocked(form.date)) return refuseDate();
    // Uses the validated amount, not the typed text. Cash skips the question and counts as 0.
    // Since 0 must go on and only null stops the payment, the test below is for null and not for a
    // falsy value.
    const less = source === 'asset' && asset ? await soldForLess(asset, checked.value.amount) : 0;
    if (less === null) return;
    const owedMore = await wasOwed(liability, checked.value.amount, isMore);
    if (owedMore === null) return;
    const { date, note, contributorId } = form;
    const payment = { ...checked.value, less, liabilityId: liability.id, date, note, contributorId };
    await write(() => payDebt({ ...payment, wasOwed: owedMore }), {
      done: t('liabilityDetail.paySaved'),
      then: onClose,
      atOnce: true,
    });
  }

  // Switching to cash leaves form.assetId as it is, so switching back finds the same asset chosen;
  // meanwhile MovementFields gets null. The interest field and MonthInterest share one setter, so
  // the later value replaces the earlier.
  return (
    <Sheet
      visible
      onClose={onClose}
      title={t('liabilityDetail.pay')}
      maxHeightRatio={0.92}
      busy={busy}
      below={
        <Button
          title={t(busy ? 'common.saving' : 'liabilityDetail.confirmPay')}
          disabled={busy}
          onPress={pay}
        />
      }
    >
      <Field label={t('liabilityDetail.paySource')}>
        <RadioGroup style={styles.sources}>
          <ChoiceRow
            left={<Icon name="Wallet" color={colors.forest} />}
            title={t('liabilityDetail.fromAsset')}
            sub={t('liabilityDetail.fromAssetSub')}
            chosen={source === 'asset'}
            onPress={() => setSource('asset')}
          />
          <ChoiceRow
            left={<Icon name="Money" color={colors.forest} />}
            title={t('liabilityDetail.fromCash')}
            sub={t('liabilityDetail.fromCashSub')}
            chosen={source === 'cash'}
            onPress={() => setSource('cash')}
          />
        </RadioGroup>
      </Field>
      {source === 'asset' ? (
        <Field label={t('liabilityDetail.payFromAsset')} refusal={refusalOf('asset')}>
          <AssetSelectField
            assets={assets}
            selectedId={form.assetId}
            onSelect={(assetId) => change({ assetId })}
          />
        </Field>
      ) : (
        <InfoBox tone="warning">
          <Text style={text.fine}>{t('liabilityDetail.payCashWarn')}</Text>
          {wallets.length > 0 && <Text style={text.fine}>{t(walletPaymentHint(liability, wallets))}</Text>}
        </InfoBox>
      )}
      <Field
        label={t('liabilityDetail.payAmount', { cur: currencyName(t, baseCurrency) })}
        refusal={refusalOf('amount')}
      >
        <MoneyInput
          value={form.amount}
          onChangeText={(amount) => change({ amount })}
          placeholder={t('liabilityDetail.payAmountPh')}
        />
      </Field>
      <Field label={t('liabilityDetail.interestPortion')} refusal={refusalOf('interest')}>
        <MoneyInput
          value={interest}
          onChangeText={setInterest}
          placeholder={t('liabilityDetail.interestPortionPh')}
        />
        <MonthInterest
          debtId={liability.id}
          amount={moneyInputToNumber(form.amount)}
          date={form.date}
          interest={interest}
          onFill={setInterest}
        />
      </Field>
      <MovementFields
        liability={liability}
        asset={source === 'asset' ? asset : null}
        form={form}
        onChange={change}
        dateRefusal={refusalOf('date')}
        whoLabel={t('liabilityDetail.whoPaid')}
        memberSub={t('liabilityDetail.payer')}
        dateLabel={t('liabilityDetail.payDate')}
        notePlaceholder={t('liabilityDetail.payNotePh')}
      />
    </Sheet>
  );
}

const styles = StyleSheet.create({ sources: { gap: spacing.sm } });
