/*
 * Draws the pair of buttons below each step of recording an entry: the keypad, the sentence and
 * the details. The components keep no state of their own; they read the entry's form and facts,
 * decide from them which buttons show or are disabled, and hand the taps to callbacks. The
 * sentence row alone writes something itself: it fills the form before it goes on.
 */
import { StyleSheet, View } from 'react-native';

import { useText } from '@/i18n/text';
import { amountFits } from '@/ui/amount-limits';
import { Button } from '@/ui/button';
import { spacing } from '@/ui/theme';

import { canSave } from './entry-facts';
import { type EntryForm, lacksWallet } from './entry-form';
import { filledBy, type Sentence, sentenceReady, type Understood } from './entry-sentence';
import type { Entry } from './use-entry';

type KeypadButtonsProps = {
  entry: Entry;
  onNext: () => void;
  /** To where the person came from: out of the sheet, or to the details of a stored entry. */
  onBack: () => void;
};

/**
 * Next waits for an amount that fits and for what `lacksWallet` asks of the form.
 */
export function KeypadButtons({ entry, onNext, onBack }: KeypadButtonsProps) {
  const t = useText();
  const { form, facts, books, stored } = entry;
  return (
    <View style={styles.row}>
      <Button
        variant="secondary"
        title={stored ? t('flow.add.back') : t('common.cancel')}
        onPress={onBack}
        style={styles.button}
      />
      <Button
        title={t('flow.add.next')}
        disabled={!amountFits(facts.amount) || lacksWallet(form, books)}
        onPress={onNext}
        style={styles.button}
      />
    </View>
  );
}

type SentenceButtonsProps = {
  entry: Entry;
  sentence: Sentence;
  understood: () => Understood;
  onChange: (sentence: Sentence) => void;
  busy: boolean;
  onDetails: () => void;
  onSave: (filled: EntryForm) => unknown;
  /** The sentence names no amount; all else is in the form. */
  onNoAmount: () => void;
};

/** Fill the form from the sentence. */
export function SentenceButtons(props: SentenceButtonsProps) {
  const { entry, sentence, understood, onChange, busy, onDetails, onSave, onNoAmount } = props;
  const t = useText();
  // Read once per render, so that the check for the save button and the filling of the form go by
  // the same result.
  const heard = understood();

  // Both buttons come through here, so the details open with the form filled as well. `then` gets
  // the filled form as an argument, because `entry` in this closure is still the one from before
  // the change.
  function fill(then: (filled: EntryForm) => unknown) {
    const { said, read } = heard;
    const filled = filledBy(heard, sentence);
    entry.change(filled);
    onChange({ ...sentence, heard: said });
    // Without an amount neither the details nor the save follows, but the form has been filled by
    // then and `onNoAmount` can build on it.
    return read.amount ? then(filled) : onNoAmount();
  }

  return (
    <View style={styles.row}>
      <Button
        variant="secondary"
        title={t('flow.quick.details')}
        disabled={sentence.text.trim() === '' || busy}
        onPress={() => fill(onDetails)}
        style={styles.button}
      />
      <Button
        title={t(busy ? 'common.saving' : 'flow.quick.saveNow')}
        disabled={!sentenceReady(heard) || busy}
        onPress={() => fill(onSave)}
        style={styles.button}
      />
    </View>
  );
}

type DetailsButtonsProps = {
  entry: Entry;
  busy: boolean;
  onBack: () => void;
  onSave: () => unknown;
  onDelete: () => unknown;
  onClose: () => void;
};

/**
 * A new entry has no standing, so it falls through to Back. A stored one gets Delete if its
 * standing allows removal, otherwise Cancel. Delete also waits while the ties are being read.
 */
export function DetailsButtons({ entry, busy, onBack, onSave, onDelete, onClose }: DetailsButtonsProps) {
  const t = useText();
  const { form, facts, stored } = entry;
  const { standing } = facts;
  // Nothing can be saved or deleted here, so a single Close replaces the row.
  if (standing?.edits === 'nothing')
    return <Button variant="secondary" title={t('common.close')} onPress={onClose} />;
  return (
    <View style={styles.row}>
      {standing && !standing.removes ? (
        <Button variant="secondary" title={t('common.cancel')} onPress={onClose} style={styles.button} />
      ) : stored ? (
        <Button
          variant="ghost"
          title={t('flow.edit.delete')}
          disabled={busy || facts.reading}
          onPress={onDelete}
          style={styles.button}
        />
      ) : (
        <Button variant="secondary" title={t('flow.add.back')} onPress={onBack} style={styles.button} />
      )}
      <Button
        title={t(busy ? 'common.saving' : 'flow.add.save')}
        disabled={busy || !canSave(form, facts)}
        onPress={onSave}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  button: { flex: 1 },
});
