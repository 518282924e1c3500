/*
 * Draws the fields that follow the amount, choosing them by the entry's type and by what the view
 * has worked out from the draft. Nothing typed is kept here: each field reads the draft or the
 * view and hands back a whole new draft with its own part changed, which then comes down again as
 * props. The same props are spread into nearly every field, so a field takes what it needs without
 * the parent knowing. Besides the fields there are short notes that point out when another kind of
 * record would fit better, and some ways out that close the sheet before opening another page.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import type { useFxQuote } from '@/core/exchange-rate';
import { useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { type AssetCategory, isActive } from '@/core/records';
import { formatMoneyTyping, moneyInputFromNumber } from '@/core/typed-numbers';
import { MonthInterest } from '@/debts/month-interest';
import { OwnerSelectField } from '@/household/owner-select-field';
import { type TextKey, useText } from '@/i18n/text';
import { AssetSelectField, LiabilitySelectField } from '@/ledger/entity-pickers';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useToldHint } from '@/ledger/told-hint';
import { ACCOUNTS, mayIncludePayment } from '@/ledger/value-rules';
import { walletPaymentHint } from '@/spending/cards';
import type { Wallet } from '@/spending/records';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import { FxRateNote } from '@/ui/fx-rate-note';
import { MoneyInput } from '@/ui/money-input';
import type { Refusal } from '@/ui/refusal';
import { SelectField } from '@/ui/select-field';
import { TextLink } from '@/ui/text-link';
import { spacing, text } from '@/ui/theme';

import { NewAssetCard } from './asset-fields';
import { type TxnDraft, type TxnField, type TxnView, withAsset } from './txn-draft';

/**
 * What the fields have in common. The draft holds the raw choices, the view what they amount to.
 */
type FieldsProps = {
  draft: TxnDraft;
  view: TxnView;
  /**
   * Takes a finished draft, not a function, so two changes made from one render would not add up:
   * the later one would undo the earlier.
   */
  onChange: (draft: TxnDraft) => void;
  refusalOf: (field: TxnField) => Refusal | undefined;
  wallets: readonly Wallet[];
};

type TxnFieldsProps = RateProps & {
  /** Like other entries of the person: nothing is said of what it may be mistaken for. */
  usual: boolean;
  /**
   * Passed on only to the fields that lead to another page.
   */
  onClose: () => void;
};

/** What an entry needs besides its amount; each type asks for its own. */
export function TxnFields({ usual, onClose, ...props }: TxnFieldsProps) {
  const t = useText();
  const { hintFor } = useLedgerLock();
  const toldHint = useToldHint();
  const dateText = useDateFormat();
  const today = useToday();
  const { draft, view, onChange } = props;
  const { type, date, valueBefore } = draft;
  // A transfer asks for the worth only after it was refused for lack of it. Something typed keeps
  // the field there, or it would vanish at the first digit, as soon as the refusal is lifted.
  const asksWorth =
    type === 'Transfer' && (valueBefore !== '' || props.refusalOf('valueBefore') !== undefined);
  // What the entry touches, for the hint at the date. A source does not count when the payment
  // comes from outside, and a debt counts only for a payment on it, since the draft can keep one
  // chosen under another type.
  const moved = [view.paysOutside ? null : view.source, view.dest, type === 'DebtPayment' ? view.debt : null];
  // Only a date after today is scheduled, not today itself. This hint comes last: one about the
  // lock or about what was already told takes its place.
  const scheduled = date > today ? t('cashflowSheet.scheduled', { date: dateText(date) }) : undefined;
  // The foreign amount has two places. For most types it decides the amount and stands near the
  // top; for a transfer it is only a reference and follows the destination. The notes under the
  // source are left out for a usual entry.
  return (
    <>
      {(type === 'Out' || asksWorth) && view.source && <ValueBefore {...props} />}
      {type !== 'Transfer' && view.foreignCurrency && <ForeignAmount {...props} />}
      {type === 'DebtPayment' && <PaySource {...props} />}
      <View style={styles.group}>
        {view.paysOutside ? <OutsideNote {...props} /> : <SourceAsset {...props} />}
        {!usual && type === 'In' && <DepositNote {...props} />}
        {!usual && type === 'In' && <EarningsIn {...props} onClose={onClose} />}
        {!usual && (type === 'Out' || type === 'Transfer') && <SaleOrEarnings {...props} />}
      </View>
      {type === 'Out' && <WalletField {...props} />}
      {type === 'Transfer' && (
        <View style={styles.group}>
          <Destination {...props} />
          {view.dest && mayIncludePayment(view.dest, date) && (
            <Text style={text.note}>{t('cashflowSheet.destIncludes')}</Text>
          )}
        </View>
      )}
      {view.sentCurrency && <SentAmount {...props} />}
      {type === 'Transfer' && view.foreignCurrency && <ForeignAmount {...props} />}
      {type === 'DebtPayment' && <Debt {...props} onClose={onClose} />}
      {view.asksMember && <Member {...props} />}
      <Field
        label={t('liabilityDetail.date')}
        hint={hintFor(date) ?? toldHint(date, ...moved) ?? scheduled}
        refusal={props.refusalOf('date')}
      >
        <DateField value={date} onChange={(date) => onChange({ ...draft, date })} weekday />
      </Field>
      <Field label={t('assetForm.note')}>
        <Input
          value={draft.note}
          onChangeText={(note) => onChange({ ...draft, note })}
          placeholder={t('cashflowSheet.notePh')}
        />
      </Field>
    </>
  );
}

/**
 * The present worth is offered as a placeholder only, so the draft stays empty until something is
 * typed. A worth at the rate comes first, then the value held today, then 0; `??` passes over null
 * but not 0, so an asset worth 0 at the rate is shown as 0.
 */
function ValueBefore({ draft, view, onChange, refusalOf }: FieldsProps) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const { locale } = useNumberFormat();
  const decimals = useMoneyDecimals();
  // Entries still to come are added to what is typed, so they are not in what is offered.
  const value = view.worthAtRate ?? view.heldToday?.current_value ?? 0;
  // With balances hidden the figure goes through `money`, as other balances do, and is not spelled
  // out in the form used for typing.
  return (
    <Field
      label={t('cashflowSheet.valueBeforeLabel')}
      hint={t('cashflowSheet.valueBeforeHint')}
      refusal={refusalOf('valueBefore')}
    >
      <MoneyInput
        value={draft.valueBefore}
        onChangeText={(valueBefore) => onChange({ ...draft, valueBefore })}
        placeholder={
          hideBalances ? money(value) : formatMoneyTyping(moneyInputFromNumber(value, decimals), locale)
        }
      />
    </Field>
  );
}

type RateProps = FieldsProps & {
  /**
   * Taken from the hook's own return type, so it follows any change there; the import is for types
   * alone.
   */
  fx: ReturnType<typeof useFxQuote>;
  /** What the foreign amount comes to. */
  offer: string | null;
};

/** What moved in another currency; of a transfer only for reference. */
function ForeignAmount({ draft, view, onChange, refusalOf, fx, offer }: RateProps) {
  const t = useText();
  const { baseCurrency } = useApp();
  const today = useToday();
  // The currency is stored beside the typed text, so that 100 typed for one currency can be told
  // from 100 in another after a different asset is chosen.
  const cur = view.foreignCurrency ?? '';
  const refers = draft.type === 'Transfer';
  // The offer can be applied only while it differs from the amount: with an offer of 250 and an
  // amount of 240 it is shown, and with 250 in both it is not. Applying writes it to `expr` and to
  // `filledIn`, which lets a filled-in amount be told from one typed by hand. The date goes to the
  // rate note only if it is in the past.
  return (
    <View style={styles.group}>
      <Field
        label={t(refers ? 'cashflowSheet.refAmount' : 'cashflowSheet.foreignAmount', { cur })}
        hint={refers ? t('cashflowSheet.refHint', { base: baseCurrency }) : undefined}
        refusal={refusalOf('foreign')}
      >
        <Input
          value={view.foreignAmount}
          onChangeText={(typed) => onChange({ ...draft, foreign: { text: typed, currency: cur } })}
          keyboardType="decimal-pad"
          placeholder={t(refers ? 'cashflowSheet.refAmountPh' : 'assetForm.fxAmountPh', { cur })}
        />
      </Field>
      <FxRateNote
        from={cur}
        to={baseCurrency}
        fx={fx}
        pastDate={draft.date < today ? draft.date : null}
        showApply={offer !== null && offer !== view.amount}
        onApply={() => offer !== null && onChange({ ...draft, expr: offer, filledIn: offer })}
      />
    </View>
  );
}

/** What left the source of an exchange for another foreign currency. */
function SentAmount({ draft, view, onChange, refusalOf }: FieldsProps) {
  const t = useText();
  // The empty string only satisfies the type, as the field is drawn only when there is such a
  // currency.
  const cur = view.sentCurrency ?? '';
  return (
    <Field label={t('cashflowSheet.refAmount', { cur })} refusal={refusalOf('sent')}>
      <Input
        value={view.sentAmount}
        onChangeText={(typed) => onChange({ ...draft, sent: { text: typed, currency: cur } })}
        keyboardType="decimal-pad"
        placeholder={t('cashflowSheet.refAmountPh', { cur })}
      />
    </Field>
  );
}

/**
 * Switching changes `outside` and nothing else, so an asset picked earlier is still in the draft
 * when the person switches back.
 */
function PaySource({ draft, onChange }: FieldsProps) {
  const t = useText();
  const choices = [
    { outside: false, label: t('liabilityDetail.fromAsset') },
    { outside: true, label: t('cashflowSheet.cashExternal') },
  ];
  return (
    <Field label={t('cashflowSheet.paySource')}>
      <View style={styles.chips}>
        {choices.map(({ outside, label }) => (
          <Chip
            key={label}
            label={label}
            active={outside === draft.outside}
            onPress={() => onChange({ ...draft, outside })}
          />
        ))}
      </View>
    </Field>
  );
}

/**
 * Stands where the source asset would be. The part about wallets appears only if there are some,
 * and names no particular case until a debt is chosen.
 */
function OutsideNote({ view: { debt }, wallets }: FieldsProps) {
  const t = useText();
  return (
    <>
      <Text style={text.paragraph}>{t('cashflowSheet.payExternalNote')}</Text>
      {wallets.length > 0 && (
        <Text style={text.paragraph}>
          {t(debt ? walletPaymentHint(debt, wallets) : 'liabilityDetail.payWalletHint')}
        </Text>
      )}
    </>
  );
}

/**
 * Typed as a full record, so a new type of entry does not compile until it has a label here.
 */
const SOURCE_LABELS: Record<TxnDraft['type'], TextKey> = {
  In: 'txn.asset',
  Out: 'txn.asset',
  Transfer: 'cashflowSheet.transferFrom',
  DebtPayment: 'liabilityDetail.payFromAsset',
};

function SourceAsset({ draft, view, onChange, refusalOf }: FieldsProps) {
  const t = useText();
  const { liveAssets, me } = useApp();
  // While a new asset is being described, its card replaces the picker. Nothing is created yet:
  // the value stays in the draft until the entry is saved, and cancelling sets it to null, which
  // brings the picker back.
  if (view.newAsset)
    return (
      <NewAssetCard
        title={t('cashflowSheet.newAssetTitle')}
        value={view.newAsset}
        onChange={(newAsset) => onChange({ ...draft, newAsset })}
        onCancel={() => onChange({ ...draft, newAsset: null })}
        namePlaceholder={t('flow.invest.newAssetNamePh')}
        refusal={refusalOf('newAsset')}
      />
    );
  // The card starts as cash owned by the person using the app, or by nobody if that person is not
  // known. `as const` keeps the category a literal; as a plain string it would not fit the type.
  // Only money in can start a new asset, since the other types need something already held.
  const blank = { name: '', category: 'Cash', shared: false, ownerIds: me ? [me.id] : [] } as const;
  return (
    <AssetSelectField
      label={t(SOURCE_LABELS[draft.type])}
      refusal={refusalOf('asset')}
      assets={liveAssets.filter(isActive)}
      selectedId={draft.assetId}
      onSelect={(id) => onChange(withAsset(draft, id))}
      createLabel={t('cashflowSheet.newAsset')}
      onCreate={draft.type === 'In' ? () => onChange({ ...draft, newAsset: blank }) : undefined}
    />
  );
}

/** Their dividends may stay in them. */
const REINVEST: readonly AssetCategory[] = ['MutualFund', 'ETF', 'Stock'];

/**
 * Money in would count as put in. What a deposit earns, a fund keeps or shares pay into an account is a new value of it, and
 * rent goes to the account that it is paid into.
 */
function EarningsIn({ view: { source, amount }, onClose }: FieldsProps & { onClose: () => void }) {
  const t = useText();
  const router = useRouter();
  // Settled before the other categories, because rent belongs to another account and there is no
  // new value to record here, only a note.
  if (source?.category === 'RealEstate')
    return <Text style={text.smallPrint}>{t('cashflowSheet.forRent')}</Text>;
  // Two groups get a link: holdings that may reinvest and plain accounts. For any other category,
  // or with no source yet, nothing is drawn.
  const reinvests = source && REINVEST.includes(source.category);
  if (!source || !(reinvests || ACCOUNTS.includes(source.category))) return null;

  // Leaves the entry unrecorded and carries its amount along. With 500 keyed in for an ETF, the
  // revaluing page opens for that asset with 500 as `earned`.
  function revalue(assetId: string) {
    onClose();
    router.push({ pathname: '/asset/revalue', params: { assetId, earned: amount } });
  }

  const title = t(reinvests ? 'cashflowSheet.forReinvested' : 'cashflowSheet.forInterest');
  return <TextLink title={title} onPress={() => revalue(source.id)} atStart />;
}

/** These pay interest, dividends, rent or profits to their owners. */
const PAY_EARNINGS: readonly AssetCategory[] = [
  'Savings',
  'MutualFund',
  'ETF',
  'Stock',
  'RealEstate',
  'Bond',
  'B2BLending',
  'Business',
];

/**
 * The little that such an asset pays or costs leaves its value as it is. Of a home's price the seller often gets only what the
 * bank has left of it.
 */
function SaleOrEarnings({ draft, view: { source, amount } }: FieldsProps) {
  const t = useText();
  const { liveLiabilities } = useApp();
  if (!source || !PAY_EARNINGS.includes(source.category)) return null;
  // A tenth of the value divides earnings from a sale. For an asset worth 1,000, an amount of 100
  // still counts as earnings, because the comparison is strict, and 101 does not. At a value of 0
  // any amount above 0 is past the line.
  if (Number(amount) > source.current_value / 10) {
    // Any mortgage with something left to pay counts, whether or not it belongs to this home.
    // Above a tenth, only real estate with such a debt gets a note.
    const owed = liveLiabilities.some((debt) => debt.category === 'Mortgage' && debt.current_balance > 0);
    if (source.category !== 'RealEstate' || !owed) return null;
    return <Text style={text.smallPrint}>{t('cashflowSheet.forHomeLoan')}</Text>;
  }
  // Reached only for the small amounts; a transfer is worded differently, as its money goes to
  // another asset.
  const hint = draft.type === 'Transfer' ? 'cashflowSheet.earningsMoved' : 'cashflowSheet.forEarnings';
  return <Text style={text.smallPrint}>{t(hint)}</Text>;
}

/** What is recorded here leaves the wallets as they are. */
function DepositNote({ wallets }: FieldsProps) {
  const t = useText();
  // Someone without wallets could not mistake this entry for a movement of theirs, so nothing is
  // said.
  if (wallets.length === 0) return null;
  return <Text style={text.smallPrint}>{t('cashflowSheet.fromWalletHint')}</Text>;
}

/**
 * Stands for null in the list, whose options are told apart by strings. It is turned back into
 * null on choosing, so the draft never holds it.
 */
const NO_WALLET = 'none';

/** Without a wallet there is nothing to ask. */
function WalletField({ draft, onChange, refusalOf, wallets }: FieldsProps) {
  const t = useText();
  const { money } = useApp();
  // A credit card holds no money that could be paid into it here, so cards are left out. Someone
  // with nothing but cards does not see the field at all.
  const holding = wallets.filter(({ kind }) => kind !== 'credit_card');
  if (holding.length === 0) return null;
  return (
    <SelectField
      label={t('cashflowSheet.toWallet')}
      sheetTitle={t('cashflowSheet.toWalletSheet')}
      hint={draft.walletId ? t('cashflowSheet.toWalletHint') : undefined}
      refusal={refusalOf('wallet')}
      placeholder={t('flow.add.walletPh')}
      value={draft.walletId ?? NO_WALLET}
      options={[
        {
          value: NO_WALLET,
          title: t('cashflowSheet.toWalletNone'),
          sub: t('cashflowSheet.toWalletNoneSub'),
        },
        ...holding.map(({ id, name, balance }) => ({ value: id, title: name, sub: money(balance) })),
      ]}
      onChange={(id) => onChange({ ...draft, walletId: id === NO_WALLET ? null : id })}
    />
  );
}

function Destination({ draft, view, onChange, refusalOf }: FieldsProps) {
  const t = useText();
  const { liveAssets } = useApp();
  // An asset cannot be moved into itself. The source is read from the view, and while there is
  // none, every active asset is offered.
  const others = liveAssets.filter((asset) => isActive(asset) && asset.id !== view.source?.id);
  const label = t('cashflowSheet.transferTo');
  // With a single asset there is nothing to pick, so the field says so and shows no empty list.
  if (others.length === 0)
    return (
      <Field label={label}>
        <Text style={text.muted}>{t('cashflowSheet.noOtherAsset')}</Text>
      </Field>
    );
  return (
    <AssetSelectField
      label={label}
      refusal={refusalOf('dest')}
      assets={others}
      selectedId={draft.destId}
      onSelect={(destId) => onChange({ ...draft, destId })}
      placeholder={t('cashflowSheet.pickDest')}
    />
  );
}

function Debt({ draft, view, onChange, refusalOf, onClose }: FieldsProps & { onClose: () => void }) {
  const t = useText();
  const router = useRouter();
  const { liveLiabilities } = useApp();
  const debts = liveLiabilities.filter(isActive);

  // Closes the sheet first and then opens the page for a new debt, so the entry begun here is
  // given up.
  function add() {
    onClose();
    router.push('/liability/new');
  }

  if (debts.length === 0)
    return (
      <Field label={t('cashflowSheet.payToDebt')}>
        <Text style={text.muted}>{t('cashflowSheet.noDebts')}</Text>
        <Button variant="secondary" size="sm" title={t('txn.addDebt')} onPress={add} />
      </Field>
    );
  // The interest field also serves `MonthInterest`, which gets the amount as a number, 0 while it
  // is empty, and can fill in the interest through `onFill`.
  return (
    <>
      <LiabilitySelectField
        label={t('cashflowSheet.payToDebt')}
        refusal={refusalOf('debt')}
        liabilities={debts}
        selectedId={draft.liabilityId}
        onSelect={(liabilityId) => {
          // The interest told is that of the loan chosen before.
          const interest = [null, liabilityId].includes(draft.liabilityId) ? draft.interest : '';
          // Interest typed before any debt was chosen is kept, and so is that of a debt chosen
          // again. Going from one debt with 30 typed to another empties it, as those 30 belonged
          // to the first.
          onChange({ ...draft, liabilityId, interest });
        }}
      />
      <Field label={t('liabilityDetail.interestPortion')} refusal={refusalOf('interest')}>
        <MoneyInput
          value={draft.interest}
          onChangeText={(interest) => onChange({ ...draft, interest })}
          placeholder={t('liabilityDetail.interestPortionPh')}
        />
        <MonthInterest
          debtId={draft.liabilityId}
          amount={Number(view.amount)}
          date={draft.date}
          interest={draft.interest}
          onFill={(interest) => onChange({ ...draft, interest })}
        />
      </Field>
    </>
  );
}

type MemberTexts = { field: TextKey; sheet: TextKey; member: TextKey };

/**
 * One set of texts for each way a member can be involved: paying from outside, putting money in,
 * or taking it out.
 */
const MEMBER_TEXTS: Record<'outside' | 'in' | 'out', MemberTexts> = {
  outside: {
    field: 'cashflowSheet.whoPaidOpt',
    sheet: 'liabilityDetail.whoPaid',
    member: 'cashflowSheet.contributor',
  },
  in: {
    field: 'cashflowSheet.whoContributedShared',
    sheet: 'cashflowSheet.whoContributed',
    member: 'cashflowSheet.contributor',
  },
  out: {
    field: 'cashflowSheet.whoWithdrewShared',
    sheet: 'cashflowSheet.whoWithdrew',
    member: 'cashflowSheet.withdrawer',
  },
};

function Member({ draft, view, onChange }: FieldsProps) {
  const t = useText();
  // Paying from outside is tested first, since it decides the wording whatever the type is. After
  // that only money in has its own texts, and every other type that asks for a member falls to
  // `out`.
  const texts = MEMBER_TEXTS[view.paysOutside ? 'outside' : draft.type === 'In' ? 'in' : 'out'];
  return (
    <Field label={t(texts.field)}>
      <OwnerSelectField
        members={view.members}
        value={draft.memberId}
        onChange={(memberId) => onChange({ ...draft, memberId })}
        label={t(texts.sheet)}
        sharedLabel={t('liabilityDetail.unknownAll')}
        sharedSub={t('liabilityDetail.noSpecific')}
        memberSub={t(texts.member)}
      />
    </Field>
  );
}

/**
 * `group` uses a small gap, so that a note reads as part of the field above it.
 */
const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
