/*
 * Supplies what a repayment form and a charge form share: starting values, messages for refused
 * input, and the inputs for person, date and note. The form's state stays with the caller, who
 * starts from newMovement and merges the partial changes that MovementFields hands back. Amount
 * and asset belong to that state too but have no input here. A DebtError from the validators in
 * ./payments goes through refuseFor to the field it concerns; the date's refusal is raised apart
 * and comes back in as dateRefusal.
 */
import { useApp } from '@/core/app-state';
import { type Asset, isActive, type Liability } from '@/core/records';
import { today } from '@/core/today';
import { OwnerSelectField } from '@/household/owner-select-field';
import { type TextKey, useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useToldHint } from '@/ledger/told-hint';
import { usualAsset } from '@/ledger/usual-asset';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import { type Refusal, useRefusal } from '@/ui/refusal';

import type { DebtError } from './payments';

/** What repayments and charges ask for alike. */
type MovementForm = {
  /** Canonical money text. */
  amount: string;
  assetId: string | null;
  /** A member's id; null for nobody in particular. */
  contributorId: string | null;
  date: string;
  note: string;
};

/** The assets that money can come from or go to, as they stand today. */
export function useAssetChoices(): readonly Asset[] {
  return useApp().liveAssets.filter(isActive);
}

/**
 * assetId is null when usualAsset finds nothing in `choices`; validatePayment then answers
 * noPayAsset as long as the source is an asset. The day is read once, at the call, so a form left
 * open past midnight keeps its first date.
 */
export const newMovement = (choices: readonly Asset[]): MovementForm => ({
  amount: '',
  assetId: usualAsset(choices)?.id ?? null,
  contributorId: null,
  date: today(),
  note: '',
});

type RefusedField = 'asset' | 'amount' | 'interest' | 'date';

/**
 * Keyed by the whole DebtError union, so a new error does not compile until it has a field and a
 * text here.
 */
const refusals: Readonly<Record<DebtError, { field: RefusedField; text: TextKey }>> = {
  noPayAsset: { field: 'asset', text: 'liabilityDetail.noPayAsset' },
  invalidAmount: { field: 'amount', text: 'liabilityDetail.invalidAmount' },
  interestTooBig: { field: 'interest', text: 'liabilityDetail.interestTooBig' },
  overpay: { field: 'amount', text: 'liabilityDetail.overpay' },
  overpayScheduled: { field: 'amount', text: 'liabilityForm.balanceBelowPending' },
  overdraw: { field: 'amount', text: 'cashflowSheet.overdraw' },
  noBorrowAsset: { field: 'asset', text: 'liabilityDetail.noBorrowAsset' },
};

/** Says why a movement cannot be: `owed` and `held` are what the debt and the asset stand at. */
export function useMovementRefusal() {
  const t = useText();
  const { money } = useApp();
  const { refuse, refusalOf } = useRefusal<RefusedField>();
  return {
    refusalOf,
    // The zeros stand in only when the second argument is left out altogether; a caller that
    // passes it has to give both figures.
    refuseFor: (error: DebtError, { owed, held } = { owed: 0, held: 0 }) => {
      const { field, text } = refusals[error];
      return refuse(field, t(text, { balance: money(owed), value: money(held) }));
    },
    // Not in the table above, because the validators never look at the date.
    refuseDate: () => refuse('date', t('ledgerLock.addBlocked')),
  };
}

type MovementFieldsProps = {
  liability: Liability;
  /** The asset that the money comes from or goes to. */
  asset: Asset | null | undefined;
  form: MovementForm;
  onChange: (changes: Partial<MovementForm>) => void;
  dateRefusal: Refusal | undefined;
  whoLabel: string;
  memberSub: string;
  dateLabel: string;
  notePlaceholder: string;
};

/** Who, when, and a note. */
export function MovementFields({
  liability,
  asset,
  form,
  onChange,
  dateRefusal,
  ...texts
}: MovementFieldsProps) {
  const t = useText();
  const { members } = useApp();
  const { hintFor } = useLedgerLock();
  const toldHint = useToldHint();
  // Without members the person field is left out and contributorId keeps its value. Under the
  // date, the hint about the ledger lock goes first; the one about a balance said since shows only
  // when there is none.
  return (
    <>
      {members.length > 0 && (
        <Field label={texts.whoLabel}>
          <OwnerSelectField
            members={members}
            value={form.contributorId}
            onChange={(contributorId) => onChange({ contributorId })}
            label={texts.whoLabel}
            sharedLabel={t('liabilityDetail.unknownAll')}
            sharedSub={t('liabilityDetail.noSpecific')}
            memberSub={texts.memberSub}
          />
        </Field>
      )}
      <Field
        label={texts.dateLabel}
        hint={hintFor(form.date) ?? toldHint(form.date, liability, asset)}
        refusal={dateRefusal}
      >
        <DateField weekday value={form.date} onChange={(date) => onChange({ date })} />
      </Field>
      <Field label={t('assetForm.note')}>
        <Input
          value={form.note}
          onChangeText={(note) => onChange({ note })}
          placeholder={texts.notePlaceholder}
        />
      </Field>
    </>
  );
}
