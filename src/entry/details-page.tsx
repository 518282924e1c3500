import { Fragment, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { MonthInterest } from '@/debts/month-interest';
import { useText } from '@/i18n/text';
import { LiabilitySelectField } from '@/ledger/entity-pickers';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { Hint } from '@/spending-ui/hint';
import { TagField } from '@/spending-ui/tags/tag-field';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import { growingText } from '@/ui/growing-text';
import { Icon } from '@/ui/icon';
import { MoneyInput } from '@/ui/money-input';
import { Switch } from '@/ui/switch';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { CategoryField } from './category-field';
import { type EntryRow, rowsOf } from './entry-facts';
import { HF_NOTE_MAX, otherEnd, payingCard, withKind } from './entry-form';
import { InvestAssetField } from './invest-asset-field';
import { KindChips } from './kind-chips';
import { LocationField } from './location-field';
import { OwnRepayment } from './own-repayment';
import { PayableCards } from './payable-cards';
import { SameEntry } from './same-entry';
import { isInterestAlone } from './sentence-meaning';
import type { Entry } from './use-entry';
import { WalletField } from './wallet-field';
import { WithdrawalHint } from './withdrawal-hint';
import { YoungerWallet } from './younger-wallet';

type Around = {
  moreOpen: boolean;
  onMore: () => void;
  /** Records in Wealth what comes from an asset there. */
  onFromAsset?: () => void;
};

type DetailsPageProps = Around & { entry: Entry };

/** Everything about an entry but its amount. */
export function DetailsPage({ entry, ...around }: DetailsPageProps) {
  const { form, facts, stored, books } = entry;
  const draw = useRows(entry, around);
  return rowsOf(form, facts, books, { stored, moreOpen: around.moreOpen }).map((row) => (
    <Fragment key={row}>{draw[row]()}</Fragment>
  ));
}

/** How each row looks. */
function useRows(entry: Entry, { moreOpen, onMore, onFromAsset }: Around): Record<EntryRow, () => ReactNode> {
  const { form, facts, stored, books, change } = entry;
  const t = useText();
  const { liveLiabilities, members } = useApp();
  const formatDate = useDateFormat();
  const locale = useNumberLocale();
  const { wayOut } = useLedgerLock();
  const { readOnly, standing, route, repays } = facts;
  const closedOn = formatDate(books.lastClosed);
  const repaid = otherEnd(stored?.ties.debt);
  // An asset or a loan of the household takes the note over, too.
  const isSeen =
    (facts.intoAsset || facts.forLoan) &&
    members.some(({ user_id }) => user_id !== null && user_id !== books.me);

  /** "Trả lãi ngân hàng" says that nothing is paid off, whichever loan it was meant for. */
  function interestSaidOf(debtId: string) {
    const { amount } = facts;
    const loan = liveLiabilities.find(({ id }) => id === debtId);
    return repays && loan && amount > 0 && isInterestAlone(form.note, loan, amount) ? String(amount) : '';
  }

  return {
    readOnly: () => <Hint warning text={t(standing?.why ?? 'flow.edit.readOnly')} />,
    fewDong: () => {
      const amount = 1000 * facts.amount;
      return (
        <Hint
          warning
          text={t('flow.add.fewDong')}
          action={{
            title: t('flow.add.toThousands', { amount: formatCurrency(amount, books.currency, locale) }),
            onPress: () => change({ amount: String(amount) }),
          }}
        />
      );
    },
    kind: () => <KindChips entry={entry} />,
    wallet: () => <WalletField entry={entry} onFromAsset={onFromAsset} />,
    toWallet: () => <WalletField entry={entry} target />,
    toOthers: () => (
      <TextLink
        atStart
        title={t('flow.add.toOthers')}
        onPress={() => change((latest) => withKind(latest, 'expense', books))}
      />
    ),
    category: () => <CategoryField {...entry} />,
    investAsset: () => (
      <InvestAssetField
        value={form.invest}
        onChange={(invest) => change({ invest })}
        date={form.date}
        closedOn={facts.closedAsset ? books.lastClosed : null}
        suggestedName={form.note}
        held={otherEnd(stored?.ties.asset)}
        told={facts.toldAsset}
      />
    ),
    withdrawal: () => <WithdrawalHint onFromAsset={onFromAsset} />,
    lent: () => <Hint text={t('flow.invest.lendHint')} />,
    refund: () => <Hint text={t('flow.add.refundHint')} />,
    paidBack: () => <Hint text={t('flow.add.paidBackHint')} />,
    ownTransfer: () => <Hint text={t('flow.add.ownTransferHint')} />,
    linkedAsset: () => (
      <Hint text={t('flow.invest.assetLinkedTo', { asset: facts.linkedAsset?.name ?? '' })} />
    ),
    unlinksAsset: () => (
      <Hint warning text={t('flow.invest.assetWillUnlink', { asset: facts.linkedAsset?.name ?? '' })} />
    ),
    othersWallet: () => {
      const isRepayment = repays || facts.othersRepayment;
      return (
        <Hint text={t(isRepayment ? 'flow.debtLink.othersWalletHint' : 'errors.db.walletSharedNoLink')} />
      );
    },
    debt: () => (
      <Field
        label={repays ? t('flow.debtLink.pickPay') : t('flow.debtLink.pickBorrow')}
        hint={facts.debtToldSince ? t('flow.debtLink.payHint') : undefined}
      >
        <LiabilitySelectField
          liabilities={liveLiabilities.filter(({ id }) => facts.debts.some((debt) => debt.id === id))}
          selectedId={form.debtId}
          // The interest told is that of the loan chosen before.
          onSelect={(debtId) =>
            debtId !== form.debtId && change({ debtId, interest: interestSaidOf(debtId) })
          }
          noneLabel={t('flow.debtLink.none')}
          noneSub={t('flow.debtLink.noneSub')}
          onNone={() => change({ debtId: null })}
        />
      </Field>
    ),
    raisesDebt: () => <Hint text={t('flow.debtLink.borrowHint')} />,
    newDebt: () => <Hint text={t('flow.debtLink.newDebtHint')} />,
    payableCards: () => <PayableCards cards={facts.payableCards} onPay={(id) => change(payingCard(id))} />,
    othersCard: () => <Hint text={t('flow.debtLink.othersCard', { name: facts.othersCard?.name ?? '' })} />,
    boughtBefore: () => <Hint text={t('flow.add.boughtBeforeHint')} />,
    ownRepayment: () => <OwnRepayment {...entry} />,
    interest: () => (
      <Field label={t('flow.debtLink.interest')} hint={t('flow.debtLink.interestHint')}>
        <MoneyInput value={form.interest} onChangeText={(interest) => change({ interest })} placeholder="0" />
        <MonthInterest
          recorded={stored && repaid && { ...repaid, date: stored.txn.occurred_on }}
          debtId={form.debtId}
          amount={facts.amount}
          date={form.date}
          interest={form.interest}
          onFill={(interest) => change({ interest })}
        />
      </Field>
    ),
    interestTooBig: () => <Hint warning text={t('flow.debtLink.interestTooBig')} />,
    overpays: () => (
      <Hint
        warning
        text={t(facts.overpays === 'overpay' ? 'flow.debtLink.overpay' : 'errors.db.debtScheduled')}
      />
    ),
    cardDebt: () => {
      const name = facts.cardDebt?.name ?? t('flow.card.liability');
      const charges = route.kind === 'card' && route.dir === 'Charge';
      if (facts.heldByCard) return <Hint text={t('flow.debtLink.cardStays', { name })} />;
      const change = t(charges ? 'flow.debtLink.cardCharge' : 'flow.debtLink.cardPayment', { name });
      const told = facts.debtToldSince && t('txn.toldSince', { name });
      return <Hint text={[change, told].filter(Boolean).join(' ')} />;
    },
    cardToCard: () => (
      <Hint warning text={`${t('flow.debtLink.cardToCard')} ${t('flow.debtLink.cardToCardWay')}`} />
    ),
    closedDebt: () => {
      const isCard = route.kind === 'card';
      const why = t(isCard ? 'flow.debtLink.closedCard' : 'flow.debtLink.closedLoan', { date: closedOn });
      // A loan can be left out, a card can't: who closed the last day at noon still shops in the evening.
      return <Hint warning text={[why, isCard && wayOut(form.date)].filter(Boolean).join(' ')} />;
    },
    date: () => (
      <>
        <Field label={t('flow.add.date')}>
          {readOnly ? (
            <Input value={formatDate(form.date)} editable={false} />
          ) : (
            <DateField
              weekday
              value={form.date}
              onChange={(date) => change({ date })}
              quick={[
                { date: books.today, label: t('flow.add.today') },
                { date: addDays(books.today, -1), label: t('flow.add.yesterday') },
              ]}
            />
          )}
        </Field>
        {!stored && <SameEntry form={form} amount={facts.amount} books={books} />}
      </>
    ),
    scheduled: () => <Hint text={t('flow.scheduled.formNote', { date: formatDate(form.date) })} />,
    beforeWallet: () =>
      facts.youngerWallet && <YoungerWallet wallet={facts.youngerWallet} date={form.date} />,
    note: () => (
      <Field label={t('flow.add.note')} hint={isSeen ? t('flow.add.noteSeen') : undefined}>
        <Input
          value={form.note}
          onChangeText={(note) => change({ note })}
          placeholder={t('flow.add.notePh')}
          maxLength={HF_NOTE_MAX}
          editable={standing?.edits !== 'nothing'}
          multiline
          numberOfLines={1}
          style={[styles.note, growingText]}
        />
      </Field>
    ),
    tags: () => (
      <Field label={t('flow.tags.label')}>
        <TagField value={form.tags} onChange={(tags) => change({ tags })} disabled={!facts.sortable} />
      </Field>
    ),
    more: () => (
      <Pressable
        accessibilityRole="button"
        aria-expanded={moreOpen}
        onPress={onMore}
        style={({ pressed }) => [styles.more, pressed && styles.pressed]}
      >
        <Text style={styles.moreLabel}>{t('flow.add.more')}</Text>
        <Icon name={moreOpen ? 'CaretDown' : 'CaretRight'} size={16} color={colors.forest} />
      </Pressable>
    ),
    location: () => (
      <Field label={t('flow.location.label')}>
        <LocationField
          value={form.location}
          onChange={(location) => change({ location })}
          disabled={readOnly}
        />
      </Field>
    ),
    inWealth: () => (
      <View style={styles.option}>
        <View style={styles.optionTexts}>
          <Text style={text.title}>{t('flow.add.inWealth')}</Text>
          <Text style={text.fine}>{t('flow.add.inWealthSub')}</Text>
        </View>
        <Switch
          label={t('flow.add.inWealth')}
          value={form.inWealth}
          onChange={(inWealth) => change({ inWealth })}
        />
      </View>
    ),
  };
}

const styles = StyleSheet.create({
  note: { minHeight: 48, maxHeight: 132 },
  more: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, alignSelf: 'flex-start' },
  pressed: { opacity: 0.6 },
  moreLabel: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
  option: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  optionTexts: { flex: 1, gap: 2 },
});
