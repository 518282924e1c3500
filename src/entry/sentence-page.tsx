import type { ReactNode } from 'react';

import { useDateFormat } from '@/core/date-pattern';
import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { useText } from '@/i18n/text';

import { CategoryField } from './category-field';
import type { EntryForm } from './entry-form';
import {
  readSentence,
  sentenceChips,
  sentenceReady,
  withChosenCategory,
  withSentence,
} from './entry-sentence';
import { QuickSentence } from './quick-sentence';
import type { Entry } from './use-entry';
import { WalletField } from './wallet-field';

export type Sentence = {
  text: string;
  /** Those that an earlier version put into the form. */
  tags: readonly string[];
  /** Chosen because the sentence does not say it. */
  categoryId: string | null;
};

type SentencePageProps = {
  entry: Entry;
  sentence: Sentence;
  onChange: (sentence: Sentence) => void;
  busy: boolean;
  onDetails: () => void;
  onSave: (filled: EntryForm) => unknown;
  /** The sentence names no amount; all else is in the form. */
  onNoAmount: () => void;
  onAi?: () => void;
};

/** Reads the sentence at every keystroke, and fills the form from it at a tap. */
export function SentencePage(props: SentencePageProps) {
  const { entry, sentence, onChange, busy, onDetails, onSave, onNoAmount, onAi } = props;
  const t = useText();
  const locale = useNumberLocale();
  const date = useDateFormat();
  const { form, books, change } = entry;
  const read = withChosenCategory(
    readSentence(t, sentence.text, form, { ...books, today: entry.begunOn }),
    sentence.categoryId,
    books,
  );
  const heard = { read, form, books };
  const money = (amount: number) => formatCurrency(amount, books.currency, locale);

  function fill(then: (filled: EntryForm) => unknown) {
    const filled = { ...form, ...withSentence(form, read, sentence.tags) };
    change(filled);
    onChange({ ...sentence, tags: read.tags });
    return read.amount ? then(filled) : onNoAmount();
  }

  /** The list behind what a chip says is missing. */
  function choiceOf(key: string, opener: (open: () => void) => ReactNode): ReactNode {
    const heardEntry = { ...entry, form: { ...form, kind: read.kind } };
    if (key === 'wallet') return <WalletField entry={heardEntry} opener={opener} />;
    if (key === 'to') return <WalletField entry={heardEntry} target opener={opener} />;
    if (key !== 'cat') return null;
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
      chips={sentenceChips(heard, { t, money, date })}
      choiceOf={choiceOf}
      ready={sentenceReady(heard)}
      busy={busy}
      onDetails={() => fill(onDetails)}
      onSaveNow={() => fill(onSave)}
      onAi={onAi}
    />
  );
}
