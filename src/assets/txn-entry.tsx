/*
 * Takes a cash-flow entry in two steps, a keypad for type and amount and then the remaining
 * fields, and records it. Both steps edit one draft, and everything shown is worked out from it
 * anew on each render, so going back to the keypad loses nothing. Saving checks the draft, asks
 * what has to be asked, makes a new asset if one was described, and only then sends the entry. Any
 * of these may stop it, and the order matters, because the questions must be settled before
 * anything is created. With no active asset there is nothing to book on, and an empty state takes
 * the place of both steps.
 */
import { useRouter } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useFxQuote } from '@/core/exchange-rate';
import { formatCurrency, useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { randomId } from '@/core/random-id';
import { isActive } from '@/core/records';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { mayOweMore, useWasOwed } from '@/debts/card-bill';
import { type TextKey, useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useNewForm } from '@/ledger/new-form';
import { ToSpending } from '@/shell/to-spending';
import { useOwnWallets } from '@/spending/own-wallets';
import { pressKey } from '@/ui/amount-expression';
import { AmountKeypad } from '@/ui/amount-keypad';
import { Button } from '@/ui/button';
import { TxnIcon } from '@/ui/category-icons';
import { EmptyState } from '@/ui/empty-state';
import { EntryAmount } from '@/ui/entry-amount';
import { SYSTEM } from '@/ui/illustrations';
import { RadioGroup } from '@/ui/radio-group';
import { type Refusal, useRefusal } from '@/ui/refusal';
import { SheetBelow } from '@/ui/sheet-below';
import { buttonGap, colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { useNoteChange } from '@/ui/unsaved';
import { useWrite } from '@/ui/write';

import type { NewAssetValue } from './asset-fields';
import { ownersIn } from './asset-form';
import { createAsset } from './asset-requests';
import { recordTxn } from './cashflow-requests';
import { useSaleQuestions } from './sale-questions';
import {
  amountAtRate,
  checkTxn,
  intoAsset,
  keypadState,
  mayBeForeign,
  newTxnDraft,
  type TxnBegun,
  type TxnDraft,
  type TxnField,
  type TxnView,
  txnView,
  withMadeAsset,
  withOffer,
} from './txn-draft';
import { TxnFields } from './txn-fields';
import { TXN_ERROR_KEY, txnKind, type TxnType } from './txn-plan';
import { useIsUsual } from './usual-entry';

type TxnEntryProps = {
  presetType?: TxnType;
  /**
   * Null together with no `begun` is the plain way in, the only one that offers the link to
   * spending on the keypad.
   */
  presetAssetId?: string | null;
  /**
   * An entry started elsewhere. Its mere presence marks the form as having something to lose, even
   * before a key is pressed here.
   */
  begun?: TxnBegun;
  /** Past the keypad. */
  detailed: boolean;
  /**
   * The step is held by the parent: Next asks for true, a press on the amount row for false.
   */
  onDetailed: (detailed: boolean) => void;
  onClose: () => void;
};

/** The form of the cash-flow sheet: type and amount first, then what they need. */
export function TxnEntry({
  presetType,
  presetAssetId = null,
  begun,
  detailed,
  onDetailed,
  onClose,
}: TxnEntryProps) {
  // The hooks down to the effect run before the early returns, as React needs the same ones on
  // every render, whichever step is drawn.
  const t = useText();
  const app = useApp();
  const [held, setDraft] = useNewForm(
    () => newTxnDraft(app, presetType, presetAssetId, begun),
    'cash flow draft',
  );
  // Each of these needs the one before: the made asset goes into the draft, the view is read from
  // that draft, its currency picks the rate, and the rate gives the offer.
  const known = withMadeAsset(held, app);
  const view = txnView(known, app, useToday());
  const fx = useFxQuote(view.foreignCurrency, app.baseCurrency, true);
  const offer = amountAtRate(view, fx.quote, app);
  // Read ahead of the fields, as the wallets are.
  const usual = useIsUsual(known, view);
  const wallets = useOwnWallets();
  const draft = withOffer(known, view, offer);
  // Setting state while rendering makes React render again at once. This settles only because the
  // draft comes back as the very same object when nothing needs changing; a helper that copied it
  // every time would render without end.
  if (draft !== held) setDraft(draft);
  const { busy, save, refusalOf } = useTxnSave(draft, view, setDraft, onClose);
  const note = useNoteChange(false);
  useEffect(() => note(begun !== undefined)); // A tap beside the sheet would lose what was typed elsewhere, too.

  if (!app.assets.some(isActive)) return <NoAssets onClose={onClose} />;
  if (!detailed)
    return (
      <AmountStep
        draft={draft}
        onChange={setDraft}
        mayWait={mayBeForeign(app, presetAssetId)}
        onNext={() => onDetailed(true)}
        onCancel={onClose}
      >
        {presetAssetId === null && !begun && (
          <ToSpending size="link" amount={Number(view.amount)} onLeave={onClose} />
        )}
      </AmountStep>
    );
  // Save waits for the rate only when a foreign amount is typed and there is no amount in the base
  // currency yet. With 100 typed abroad and the amount still empty it is disabled while loading;
  // once an amount is there, the rate no longer holds it up.
  return (
    <View style={styles.details}>
      <AmountRow
        type={draft.type}
        amount={view.amount}
        refusal={refusalOf('amount')}
        onPress={() => onDetailed(false)}
      />
      <TxnFields
        draft={draft}
        view={view}
        onChange={setDraft}
        refusalOf={refusalOf}
        wallets={wallets}
        usual={usual}
        fx={fx}
        offer={offer}
        onClose={onClose}
      />
      <SheetBelow>
        <Button
          title={t(busy ? 'common.saving' : 'cashflowSheet.save')}
          disabled={busy || (fx.loading && view.foreignAmount !== '' && view.amount === '')}
          onPress={save}
        />
      </SheetBelow>
    </View>
  );
}

/**
 * The function form starts from the draft held at that moment. It matters for quick key presses
 * and after an await, where the draft of the closure may be older.
 */
type Change = (draft: TxnDraft | ((held: TxnDraft) => TxnDraft)) => void;

/**
 * Checks the draft on every render, not only on save, so that refusals can follow what is typed.
 * `save` uses the result of the latest render.
 */
function useTxnSave(draft: TxnDraft, view: TxnView, onChange: Change, onSaved: () => void) {
  const t = useText();
  const { family, members, baseCurrency, money, refresh } = useApp();
  const lock = useLedgerLock();
  const { refuse, refusalOf } = useRefusal<TxnField>();
  const { busy, unanswered, write } = useWrite();
  const sale = useSaleQuestions(draft, view, unanswered);
  // Drawn once per mounted form, so that every attempt to create the asset carries the same name.
  const [assetForm] = useState(randomId);
  const wasOwed = useWasOwed(unanswered);
  const known = checkTxn(draft, view, unanswered ? null : lock);
  const isMore = !known.ok && known.text === TXN_ERROR_KEY.overpay;
  const { debt, owedToday } = view;
  // An overpayment is not always final. If 700 is paid on a debt of 500 and `mayOweMore` allows
  // it, `card` is that debt; in every other case it is null and the first result stands.
  const card = isMore && debt && mayOweMore(debt, owedToday ?? debt.current_balance) ? debt : null;
  // The check is repeated with a debt that no amount can exceed. Only the limit is lifted this
  // way, and the other rules still apply to the draft.
  const owing = card && { debt: { ...card, current_balance: Infinity }, owedToday: Infinity };
  const checked = owing ? checkTxn(draft, { ...view, ...owing }, lock) : known;

  // Every early return leaves the sheet open with the draft as it is.
  async function save() {
    if (!checked.ok) {
      // The limit goes in under two names, and the currencies along with it, because the texts
      // differ in which of them they use.
      const limit = money(checked.limit ?? 0);
      const pair = { from: view.foreignCurrency ?? '', to: baseCurrency };
      return refuse(checked.field, t(checked.text, { value: limit, balance: limit, ...pair }));
    }
    // Both questions answer null to stop the save. They come before the asset is made, so stopping
    // here leaves no asset behind without its entry.
    const less = await sale.ask();
    if (less === null) return;
    // False means there was no need to ask or nothing more was owed; whatever is not null travels
    // on to `recordTxn`.
    const owedMore = debt ? await wasOwed(debt, moneyInputToNumber(view.amount), card !== null) : false;
    if (owedMore === null) return;
    const { newAsset } = view;
    const assetId = newAsset && (await idOf(newAsset));
    // Without an id there is nothing to book the entry on, so it is not sent.
    if (newAsset && !assetId) return;
    // The plan was checked before the asset existed, so its id is put in only now.
    const plan = assetId ? intoAsset(checked.plan, assetId) : checked.plan;
    await write(
      async () => {
        const outcome = await recordTxn(plan, less, owedMore);
        // The asset made for it is there now, and can be chosen.
        if (outcome.error && newAsset) await refresh();
        return outcome;
      },
      { done: t('cashflowSheet.saveOk'), then: onSaved, failure: 'cashflowSheet.saveFail' },
    );
  }

  /** Makes the asset, once for however many tries its entry takes. */
  async function idOf(newAsset: NewAssetValue): Promise<string | null> {
    // Compared as an object, not by its contents: a retry with the same card value reuses the id,
    // while a replaced value counts as another asset.
    if (draft.made?.from === newAsset) return draft.made.id;
    if (!family) return null;
    // Started outside `write`, so that one request serves two readers: `write` reports its
    // failure, and the id is read from the same promise below.
    const making = createAsset({
      familyId: family.id,
      name: newAsset.name,
      category: newAsset.category,
      currency: baseCurrency,
      startDate: draft.date,
      ownerIds: ownersIn(newAsset, members),
      formName: assetForm,
    });
    // Nothing is reloaded between the asset and its entry. If the entry then fails, `save` does
    // the reloading.
    const refreshLater = async () => {};
    await write(() => making, { refresh: refreshLater, failure: 'assetForm.createErr' });
    const { data: id } = await making;
    if (id) onChange((held) => ({ ...held, made: { id, from: newAsset } }));
    return id;
  }

  /** What was wrong with one field may have been put right in another. */
  function stillRefused(field: TxnField) {
    // A refusal shows only while the latest check still names the same field. If a payment was
    // refused for its amount and another debt puts that right, the message goes without the amount
    // being touched.
    if (!checked.ok && checked.field === field) return refusalOf(field);
    return field === 'valueBefore' ? sale.valueRefusal : undefined;
  }

  return { busy, save, refusalOf: stillRefused };
}

function NoAssets({ onClose }: { onClose: () => void }) {
  const t = useText();
  const router = useRouter();

  // The sheet is closed before the new page is pushed, so that it does not stay open over it.
  function create() {
    onClose();
    router.push('/asset/new');
  }

  return (
    <EmptyState
      image={SYSTEM.folderEmpty}
      title={t('txn.noAssetsTitle')}
      sub={t('txn.noAssetsSub')}
      action={
        <View style={styles.ways}>
          <Button title={t('txn.createAsset')} onPress={create} />
          <ToSpending onLeave={onClose} />
        </View>
      }
    />
  );
}

/**
 * The order here is the order of the tiles; the amount row of the second step takes its label from
 * the same list.
 */
const TYPES: readonly { type: TxnType; label: TextKey }[] = [
  { type: 'In', label: 'cashflow.moneyIn' },
  { type: 'Out', label: 'cashflow.moneyOut' },
  { type: 'Transfer', label: 'cashflowSheet.transferShort' },
  { type: 'DebtPayment', label: 'cashflow.debtPayment' },
];

type AmountStepProps = {
  draft: TxnDraft;
  onChange: Change;
  /**
   * The amount may be given later, in another currency, among the fields.
   */
  mayWait: boolean;
  onNext: () => void;
  onCancel: () => void;
  children: ReactNode;
};

function AmountStep({ draft, onChange, mayWait, onNext, onCancel, children }: AmountStepProps) {
  const t = useText();
  const { baseCurrency } = useApp();
  const decimals = useMoneyDecimals();
  // The draft keeps the expression as it was keyed in; the amount is worked out from it here, and
  // `ready` is what unlocks Next.
  const { amount, warning, ready } = keypadState(draft.expr, decimals, mayWait);
  const hinted = mayWait && amount === 0;
  return (
    <>
      <RadioGroup label={t('liabilityDetail.type')} style={styles.types}>
        {TYPES.map(({ type, label }) => (
          <TypeTile
            key={type}
            type={type}
            label={t(label)}
            chosen={type === draft.type}
            onPress={() => onChange({ ...draft, type })}
          />
        ))}
      </RadioGroup>
      <AmountKeypad
        expr={draft.expr}
        amount={amount}
        currency={baseCurrency}
        decimals={decimals}
        onKey={(key) => onChange((held) => ({ ...held, expr: pressKey(held.expr, key, decimals) }))}
        tooBig={warning && t(warning)}
      />
      {children}
      {mayWait && (
        // It keeps its place, so that nothing moves under a typing finger.
        <Text aria-hidden={!hinted} style={[text.fine, !hinted && styles.unseen]}>
          {t('cashflowSheet.foreignLater')}
        </Text>
      )}
      <SheetBelow>
        <View style={styles.buttons}>
          <Button variant="secondary" title={t('common.cancel')} onPress={onCancel} style={styles.button} />
          <Button title={t('flow.add.next')} disabled={!ready} onPress={onNext} style={styles.button} />
        </View>
      </SheetBelow>
    </>
  );
}

/** In it the names of four types stand in a row, at their usual size and without a broken word. */
const LEAST_WIDTH = 312;
/** How wide a name may be there; wider windows have as much more room for it. */
const LEAST_LABEL = 58;
/** A phone's browser at a large zoom. */
const TWO_ROWS_BELOW = 280;

type TypeTileProps = { type: TxnType; label: string; chosen: boolean; onPress: () => void };

function TypeTile({ type, label, chosen, onPress }: TypeTileProps) {
  const { width } = useWindowDimensions();
  // Never below 1. A window 390 wide gives 1.25, so a name may be 72.5 wide and its text grow by
  // 1.25; at 468 the room is 1.5 and the width 87, but growth stops at 1.3.
  const room = Math.max(1, width / LEAST_WIDTH);
  const ink = chosen ? colors.forest : colors.slate;
  return (
    <Pressable
      role="radio"
      aria-checked={chosen}
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        styles.type,
        width < TWO_ROWS_BELOW && styles.halfRow,
        pressed && styles.pressed,
        chosen && styles.chosen,
      ]}
    >
      <TxnIcon type={type === 'In' ? 'In' : 'Out'} kind={txnKind(type)} size={20} color={ink} />
      <View style={styles.typeName}>
        <Text
          numberOfLines={2}
          maxFontSizeMultiplier={Math.min(1.3, room)}
          // Two words that just fit would touch both edges.
          style={[styles.typeLabel, { color: ink, maxWidth: room * LEAST_LABEL }]}
        >
          {label}
        </Text>
      </View>
    </Pressable>
  );
}

type AmountRowProps = { type: TxnType; amount: string; refusal?: Refusal; onPress: () => void };

/**
 * An empty amount is shown as zero in a paler colour, since `Number('')` is 0. The row is marked
 * as refused only while it is empty.
 */
function AmountRow({ type, amount, refusal, onPress }: AmountRowProps) {
  const t = useText();
  const { baseCurrency } = useApp();
  const { locale } = useNumberFormat();
  const label = TYPES.find((choice) => choice.type === type)?.label ?? 'cashflow.moneyIn';
  return (
    <EntryAmount
      label={t(label)}
      amount={formatCurrency(Number(amount), baseCurrency, locale)}
      color={amount === '' ? colors.tertiary : undefined}
      refused={refusal !== undefined && amount === ''}
      a11y={t('cashflowSheet.editAmount')}
      onPress={onPress}
    />
  );
}

/**
 * With `flex: 1` alone all four tiles share a row. The 40% basis of `halfRow` lets two fit and
 * pushes the third down, which gives two rows of two.
 */
const styles = StyleSheet.create({
  details: { gap: spacing.lg },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  type: {
    flex: 1,
    minWidth: 0,
    minHeight: 68,
    alignItems: 'center',
    gap: 4,
    paddingTop: 8,
    paddingBottom: 4,
    paddingHorizontal: 2,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  halfRow: { flexBasis: '40%' },
  pressed: { backgroundColor: colors.cloud },
  chosen: { borderColor: colors.green, backgroundColor: colors.mint },
  typeName: { flexGrow: 1, justifyContent: 'center' }, // The icons stay in line, whichever names take two.
  typeLabel: {
    fontSize: font.tiny,
    lineHeight: 16,
    fontFamily: fontFamily.semibold,
    textAlign: 'center',
  },
  unseen: { opacity: 0 },
  ways: { gap: buttonGap },
  buttons: { flexDirection: 'row', gap: buttonGap },
  button: { flex: 1 },
});
