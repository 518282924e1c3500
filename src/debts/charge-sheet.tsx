import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { useKeptState } from '@/core/kept-form';
import type { Liability } from '@/core/records';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { AssetSelectField } from '@/ledger/entity-pickers';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useNewForm } from '@/ledger/new-form';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { Field } from '@/ui/field';
import { InfoBox } from '@/ui/info-box';
import { KeptSheet } from '@/ui/kept-sheet';
import { MoneyInput } from '@/ui/money-input';
import { Sheet } from '@/ui/sheet';
import { spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { chargeDebt } from './debt-requests';
import { MovementFields, newMovement, useAssetChoices, useMovementRefusal } from './movement-fields';
import { type ChargeType, validateCharge } from './payments';

type ChargeSheetProps = { liability: Liability; visible: boolean; onClose: () => void };

/** Adds to a debt: interest, what was bought with a card, or more money borrowed. */
export function ChargeSheet({ liability, ...sheet }: ChargeSheetProps) {
  return (
    <KeptSheet name="charge" {...sheet}>
      {(close) => (
        <TypedAmounts>
          <OpenSheet liability={liability} onClose={close} />
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

const TYPES: readonly ChargeType[] = ['interest', 'card', 'borrow'];

/** `note` is what an empty one becomes. */
const texts = {
  interest: {
    label: 'liabilityDetail.typeInterest',
    note: 'liabilityDetail.noteInterest',
    warning: 'liabilityDetail.chargeInterestWarn',
  },
  card: {
    label: 'liabilityDetail.typeCard',
    note: 'liabilityDetail.noteCard',
    warning: 'liabilityDetail.chargeCardWarn',
  },
  borrow: { label: 'liabilityDetail.typeBorrow', note: 'liabilityDetail.noteBorrow', warning: null },
} as const;

function OpenSheet({ liability, onClose }: Omit<ChargeSheetProps, 'visible'>) {
  const t = useText();
  const { refuseFor, refuseDate, refusalOf } = useMovementRefusal();
  const { baseCurrency } = useApp();
  const { isLocked } = useLedgerLock();
  const { busy, unanswered, write } = useWrite();
  const assets = useAssetChoices();
  const [type, setType] = useKeptState<ChargeType>('charge type', () => 'interest');
  const [form, setForm] = useNewForm(() => newMovement(assets), 'charge');
  const change = (changes: Partial<typeof form>) => setForm({ ...form, ...changes });
  const asset = assets.find(({ id }) => id === form.assetId);
  const { warning, note: usualNote } = texts[type];

  function charge() {
    const checked = validateCharge({ amountDigits: form.amount, type, assetId: asset?.id ?? null });
    if (!checked.ok) return refuseFor(checked.error);
    if (!unanswered && isLocked(form.date)) return refuseDate();
    return write(
      () =>
        chargeDebt({
          ...checked.value,
          liabilityId: liability.id,
          date: form.date,
          note: form.note.trim() || t(usualNote),
          contributorId: form.contributorId,
        }),
      { done: t('liabilityDetail.chargeSaved'), then: onClose, atOnce: true },
    );
  }

  return (
    <Sheet
      visible
      onClose={onClose}
      title={t('liabilityDetail.chargeTitle')}
      maxHeightRatio={0.92}
      busy={busy}
      below={
        <Button
          title={t(busy ? 'common.saving' : 'liabilityDetail.confirmCharge')}
          disabled={busy}
          onPress={charge}
        />
      }
    >
      <Field label={t('liabilityDetail.type')}>
        <View style={styles.types}>
          {TYPES.map((choice) => (
            <Chip
              key={choice}
              label={t(texts[choice].label)}
              active={choice === type}
              onPress={() => setType(choice)}
            />
          ))}
        </View>
      </Field>
      <Field
        label={t('liabilityDetail.amount', { cur: currencyName(t, baseCurrency) })}
        refusal={refusalOf('amount')}
      >
        <MoneyInput
          value={form.amount}
          onChangeText={(amount) => change({ amount })}
          placeholder={t('liabilityDetail.amountPh')}
        />
      </Field>
      {warning ? (
        <InfoBox tone="warning">
          <Text style={text.fine}>{t(warning)}</Text>
        </InfoBox>
      ) : (
        <Field
          label={t('liabilityDetail.borrowIntoAsset')}
          hint={liability.category === 'CreditCard' ? undefined : t('liabilityDetail.borrowHint')}
          refusal={refusalOf('asset')}
        >
          <AssetSelectField
            assets={assets}
            selectedId={form.assetId}
            onSelect={(assetId) => change({ assetId })}
          />
        </Field>
      )}
      <MovementFields
        liability={liability}
        asset={warning ? null : asset}
        form={form}
        onChange={change}
        dateRefusal={refusalOf('date')}
        whoLabel={t('liabilityDetail.whoCharged')}
        memberSub={t('liabilityDetail.charger')}
        dateLabel={t('liabilityDetail.date')}
        notePlaceholder={t('liabilityDetail.chargeNotePh')}
      />
    </Sheet>
  );
}

const styles = StyleSheet.create({ types: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm } });
