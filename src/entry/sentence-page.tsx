import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { useText } from '@/i18n/text';

import type { EntryForm } from './entry-form';
import { readSentence, sentenceChips, sentenceReady, withSentence } from './entry-sentence';
import { QuickSentence } from './quick-sentence';
import type { Entry } from './use-entry';

/** `tags` are those that an earlier version put into the form. */
export type Sentence = { text: string; tags: readonly string[] };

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
  const { baseCurrency } = useApp();
  const { form, books, change } = entry;
  const read = readSentence(t, sentence.text, form, { ...books, today: entry.begunOn });
  const heard = { read, form, books };
  const money = (amount: number) => formatCurrency(amount, baseCurrency, locale);

  function fill(then: (filled: EntryForm) => unknown) {
    const filled = { ...form, ...withSentence(form, read, sentence.tags) };
    change(filled);
    onChange({ ...sentence, tags: read.tags });
    return read.amount ? then(filled) : onNoAmount();
  }

  return (
    <QuickSentence
      text={sentence.text}
      onChangeText={(text) => onChange({ ...sentence, text })}
      chips={sentenceChips(heard, { t, money, date })}
      ready={sentenceReady(heard)}
      busy={busy}
      onDetails={() => fill(onDetails)}
      onSaveNow={() => fill(onSave)}
      onAi={onAi}
    />
  );
}
