/*
 * Edits a recorded cash flow in a modal form. The entry is read by the route's id, the gate asks
 * for the right to write, and TxnEditPage then checks the rights to this very entry before it
 * shows the form. EditForm holds the draft and offers open fields or fixed facts, depending on the
 * books and the asset, while the note stays editable in both cases. Saving checks the draft,
 * settles whether a sale emptied the asset, and only then writes and leaves.
 */
import { useLocalSearchParams } from 'expo-router';
import { Text } from 'react-native';

import { type CashflowDetail, fetchCashflowDetail, updateCashflow } from '@/assets/cashflow-requests';
import {
  checkTxnEdit,
  isOfMerged,
  leftBySale,
  soldCompletely,
  type TxnEdit as Edit,
  txnEditOf,
} from '@/assets/txn-changes';
import { entryRights, standingOf } from '@/assets/txn-rights';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { useDateFormat } from '@/core/date-pattern';
import { useForeignMoney } from '@/core/foreign-money';
import { useRead } from '@/core/read';
import { useRecordForm } from '@/core/record-form';
import type { Cashflow } from '@/core/records';
import { OwnerSelectField } from '@/household/owner-select-field';
import { RecordGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { ClosedBooks, useNotYours } from '@/ledger/entry-page';
import { useLedgerRights } from '@/ledger/entry-rights';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useSoldAllQuestion } from '@/ledger/sold-all';
import { mostHeld } from '@/ledger/value-rules';
import { Card } from '@/ui/card';
import { DateField } from '@/ui/date-field';
import { EmptyState } from '@/ui/empty-state';
import { Field, Input } from '@/ui/field';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { InfoRows } from '@/ui/info-rows';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ModalPage, SaveButtons } from '@/ui/modal-page';
import { MoneyInput } from '@/ui/money-input';
import { type Refusal, useRefusal } from '@/ui/refusal';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function TxnEdit() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // A route without an id gives the read a null key. No demo source is passed here, unlike on the
  // detail page.
  const read = useRead(id ?? null, () => fetchCashflowDetail(id));
  return (
    <RecordGate modal title="txn.editTitle" need="write" record={read} missing="txn.notEditable">
      {(entry) => (
        <TypedAmounts>
          <TxnEditPage entry={entry} />
        </TypedAmounts>
      )}
    </RecordGate>
  );
}

/**
 * The gate's write right is general, so the entry's own rights are checked here as well; a direct
 * visit to the route gets the same answer as the detail page's edit button.
 */
function TxnEditPage({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const leave = useLeaveScreen();
  const notYours = useNotYours();
  const standing = standingOf(entry, useLedgerRights());
  return (
    <ModalPage title={t('txn.editTitle')} onClose={leave}>
      {entryRights(entry, standing).edit ? (
        <EditForm entry={entry} />
      ) : (
        <EmptyState image={SYSTEM.warning} title={standing.allowed ? t('txn.notEditable') : notYours} />
      )}
    </ModalPage>
  );
}

function EditForm({ entry }: { entry: Cashflow }) {
  const t = useText();
  const leave = useLeaveScreen();
  // Only the amount and the date can carry a refusal, and those fields exist only in OpenFields.
  const { refuse, refusalOf } = useRefusal<'amount' | 'date'>();
  const { assets, liveAssets, money } = useApp();
  const foreignMoney = useForeignMoney();
  const decimals = useMoneyDecimals();
  const { isLocked } = useLedgerLock();
  const { busy, write } = useWrite();
  const askSoldAll = useSoldAllQuestion();
  // The draft starts from the stored entry, with the amount prepared for the number of decimals in
  // use. The same decimals go to checkTxnEdit, so both sides agree on how the text is read.
  const [edit, change] = useRecordForm(txnEditOf(entry, decimals), 'edited cash flow');

  // Null when no asset is found. The code below then treats the asset as not closed, its value as
  // 0 and its name as empty.
  const asset = mostHeld(entry.asset_id, assets, liveAssets) ?? null;
  const assetClosed = asset?.status === 'Closed';
  const { foreign_amount: quantity, foreign_follows: follows } = entry;
  // Text for the hint under the amount. It is null if no foreign amount was recorded, if that
  // amount follows the edited one, or if no asset gives the currency.
  const foreign = quantity && !follows && asset ? foreignMoney(quantity, asset.currency) : null;

  // The order matters: the draft is checked first, the question about a complete sale needs the
  // checked changes, and the write comes last, so a refusal or a cancelled question leaves the
  // record as it was.
  async function save() {
    const checked = checkTxnEdit(entry, edit, {
      decimals,
      asset,
      // A closed asset counts as locked on any date, so the check applies the same limits that the
      // form shows with LockedFacts.
      isLocked: (date) => assetClosed || isLocked(date),
    });
    // The refusal goes to the field that caused it. The current value is passed along for texts
    // that name a limit, and is 0 without an asset.
    if (!checked.ok)
      return refuse(checked.field, t(checked.text, { value: money(asset?.current_value ?? 0) }));
    // What the asset would still hold after the changed sale. Zero or less means that there is
    // nothing to ask.
    const rest = leftBySale(entry, checked.changes, asset);
    // With a rest of 0 this is false and no question appears. With a rest of 50, a merged entry
    // counts as sold completely without asking; otherwise the user's answer decides.
    const soldAll = rest > 0 && (isOfMerged(entry, asset) || (await askSoldAll(asset?.name ?? '', rest)));
    // Null is neither yes nor no but an abandoned question, so the form stays open with its draft.
    // A plain falsy test would also stop the ordinary save, where soldAll is false.
    if (soldAll === null) return;
    const changes = soldAll ? soldCompletely(entry, checked.changes) : checked.changes;
    await write(() => updateCashflow(entry.id, changes), { done: t('txn.updated'), then: leave });
  }

  // The stored date decides which part is shown, not the one in the draft. Picking a date in
  // closed books therefore does not take the date field away from under the user.
  return (
    <>
      {assetClosed || isLocked(entry.date) ? (
        <LockedFacts entry={entry} />
      ) : (
        <OpenFields edit={edit} onChange={change} refusalOf={refusalOf} foreign={foreign} />
      )}
      <Field label={t('assetForm.note')}>
        <Input
          value={edit.note}
          onChangeText={(note) => change({ note })}
          placeholder={t('cashflowSheet.notePh')}
        />
      </Field>
      <SaveButtons title={t('assetForm.saveEdits')} busy={busy} onSave={save} onCancel={leave} />
    </>
  );
}

/**
 * The draft belongs to EditForm; these fields only report changes to it.
 */
type OpenFieldsProps = {
  edit: Edit;
  /**
   * Receives the whole draft with one field replaced, whereas the note field in EditForm passes
   * just its own part; the form's change function takes both.
   */
  onChange: (edit: Edit) => void;
  refusalOf: (field: 'amount' | 'date') => Refusal | undefined;
  /** The foreign money that the entry moved; it stays whatever the amount becomes. */
  foreign: string | null;
};

function OpenFields({ edit, onChange, refusalOf, foreign }: OpenFieldsProps) {
  const t = useText();
  const { baseCurrency, members } = useApp();
  const { hintFor } = useLedgerLock();
  // The date's hint follows the draft, so it changes as soon as another date is picked. Without
  // members there is nobody to choose, and the field is left out.
  return (
    <>
      <Field
        label={t('cashflowSheet.amount', { cur: currencyName(t, baseCurrency) })}
        hint={foreign === null ? undefined : t('txn.foreignStays', { amount: foreign })}
        refusal={refusalOf('amount')}
      >
        <MoneyInput value={edit.amount} onChangeText={(amount) => onChange({ ...edit, amount })} />
      </Field>
      <Field label={t('liabilityDetail.date')} hint={hintFor(edit.date)} refusal={refusalOf('date')}>
        <DateField value={edit.date} onChange={(date) => onChange({ ...edit, date })} weekday />
      </Field>
      {members.length > 0 && (
        <Field label={t('txn.whoPerformed')}>
          <OwnerSelectField
            members={members}
            value={edit.contributorId}
            onChange={(contributorId) => onChange({ ...edit, contributorId })}
            label={t('txn.whoPerformed')}
            sharedLabel={t('liabilityDetail.unknownAll')}
            sharedSub={t('liabilityDetail.noSpecific')}
            memberSub={t('txn.performedBy')}
          />
        </Field>
      )}
    </>
  );
}

/** In closed books, and in a closed asset, the figures stand as they are. */
function LockedFacts({ entry }: { entry: Cashflow }) {
  const t = useText();
  const dateText = useDateFormat();
  const { baseCurrency, members, money } = useApp();
  const { isLocked } = useLedgerLock();
  const { amount, date, contributor_id: memberId } = entry;
  // A dash stands for a member who is set but no longer found. An entry without a member shows the
  // text for unknown or all instead, so the two are chosen apart below.
  const member = members.find(({ id }) => id === memberId)?.name ?? '—';
  // If the books are closed and the asset is closed too, the notice about the books is the one
  // shown; the asset's notice is left for dates that are still open.
  return (
    <>
      {isLocked(date) ? (
        <ClosedBooks date={date} />
      ) : (
        <InfoBox>
          <Text style={text.paragraph}>{t('errors.db.assetClosed')}</Text>
        </InfoBox>
      )}
      <Card>
        <InfoRows
          rows={[
            {
              label: t('cashflowSheet.amount', { cur: currencyName(t, baseCurrency) }),
              value: money(amount),
              figure: true,
            },
            { label: t('liabilityDetail.date'), value: dateText(date) },
            { label: t('txn.whoPerformed'), value: memberId ? member : t('liabilityDetail.unknownAll') },
          ]}
        />
      </Card>
    </>
  );
}
