/*
 * Renders one typed sentence as an entry in the making, with chips for what was understood,
 * pickers for what is missing and hints about what the entry would do. Each render reads the
 * sentence once, lays the result over the entry's form, and derives facts, rows and hints from
 * that merged form. The merged form stays a preview until a wallet is picked or a repayment is
 * corrected, which writes it into the entry. Changes of text or category go back through the
 * sentence instead, so the next render reads them again.
 */
import type { ReactNode } from 'react';

import { useDateFormat } from '@/core/date-pattern';
import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { Hint } from '@/spending-ui/hint';

import { CategoryField } from './category-field';
import { factsOf, rowsOf } from './entry-facts';
import { filledBy, type Sentence, sentenceChips, sentenceReady, type Understood } from './entry-sentence';
import { OwnRepayment } from './own-repayment';
import { QuickSentence } from './quick-sentence';
import { SameEntry } from './same-entry';
import type { Entry } from './use-entry';
import { WalletField } from './wallet-field';
import { WithdrawalHint } from './withdrawal-hint';
import { YoungerWallet } from './younger-wallet';

type SentencePageProps = {
  entry: Entry;
  sentence: Sentence;
  understood: () => Understood;
  /**
   * Takes the whole next sentence, not a patch: callers spread the current one first, or its other
   * fields would be lost.
   */
  onChange: (sentence: Sentence) => void;
  onAi?: () => void;
  onFromAsset?: () => void;
};

/** Shows what the sentence says at every keystroke. */
export function SentencePage({
  entry,
  sentence,
  understood,
  onChange,
  onAi,
  onFromAsset,
}: SentencePageProps) {
  const t = useText();
  const locale = useNumberLocale();
  const date = useDateFormat();
  const { form, books } = entry;
  const heard = understood();
  // Facts, rows and hints must be drawn from this and not from `form`, which doesn't yet hold what
  // the sentence says.
  const filled = filledBy(heard, sentence);
  const facts = factsOf(filled, books, null);
  const money = (amount: number) => formatCurrency(amount, books.currency, locale);
  const chips = sentenceChips(heard, { t, money, date });
  const rows = rowsOf(filled, facts, books, { stored: null, moreOpen: false });
  // A chip that names what is missing already tells what to do, so the details are pointed to only
  // when the sentence isn't ready and no chip says why.
  const needsDetails = !sentenceReady(heard) && !chips.some(({ missing }) => missing);

  /** What is chosen here outlasts what the sentence said, like a correction in the details. */
  const correct: Entry['change'] = (next) => {
    // The order matters: what was heard goes in first, so that the correction lands on top of it
    // and isn't overwritten.
    entry.change(filled);
    entry.change(next);
    onChange({ ...sentence, heard: heard.said });
  };

  /** The list behind what a chip says is missing; an amount it asks about is taken at once. */
  function choiceOf(key: string, opener: (open: () => void) => ReactNode): ReactNode {
    const { inThousands } = heard;
    // Without a reading in thousands there is nothing to offer, and the chip gets no opener.
    if (key === 'amount')
      return inThousands && opener(() => onChange({ ...sentence, text: inThousands.text }));
    // The pickers get the kind the sentence tells, since the form may still hold another one until
    // a correction is made.
    const heardEntry = { ...entry, form: { ...form, kind: heard.read.kind } };
    if (key === 'wallet') return <WalletField entry={{ ...heardEntry, change: correct }} opener={opener} />;
    if (key === 'to') return <WalletField entry={heardEntry} target opener={opener} />;
    if (key !== 'cat') return null;
    // A category is kept in the sentence and leaves the form alone. The field may hand over a
    // patch or a function of the form, so both are resolved here, and a patch without a category
    // counts as null.
    const choose: Entry['change'] = (next) => {
      const { categoryId = null } = typeof next === 'function' ? next(form) : next;
      onChange({ ...sentence, categoryId });
    };
    return <CategoryField {...heardEntry} change={choose} opener={opener} />;
  }

  return (
    <QuickSentence
      text={sentence.text}
      onChangeText={(text) => onChange({ ...sentence, text })}
      chips={chips}
      choiceOf={choiceOf}
      onAi={onAi}
    >
      {heard.read.walletId === '' && <Hint text={t('flow.quick.unpaid')} />}
      {needsDetails && <Hint text={t('flow.quick.seeDetails')} />}
      {rows.includes('withdrawal') && <WithdrawalHint onFromAsset={onFromAsset} />}
      {rows.includes('paidBack') && <Hint text={t('flow.add.paidBackHint')} />}
      {!needsDetails && rows.includes('newDebt') && <Hint text={t('flow.debtLink.newDebtHint')} />}
      {!needsDetails && rows.includes('boughtBefore') && <Hint text={t('flow.add.boughtBeforeHint')} />}
      {rows.includes('ownTransfer') && <Hint text={t('flow.add.ownTransferHint')} />}
      <OwnRepayment facts={facts} books={books} change={correct} />
      {facts.othersRepayment && <Hint text={t('flow.debtLink.othersWalletHint')} />}
      {facts.cardDebt && (facts.heldByCard || facts.debtToldSince) && (
        <Hint
          text={t(facts.heldByCard ? 'flow.debtLink.cardStays' : 'txn.toldSince', {
            name: facts.cardDebt.name,
          })}
        />
      )}
      <SameEntry form={filled} amount={facts.amount} books={books} />
      {facts.youngerWallet && <YoungerWallet wallet={facts.youngerWallet} date={filled.date} />}
    </QuickSentence>
  );
}
