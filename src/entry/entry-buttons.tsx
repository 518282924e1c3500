import { StyleSheet, View } from 'react-native';

import { useText } from '@/i18n/text';
import { amountFits } from '@/ui/amount-limits';
import { Button } from '@/ui/button';
import { spacing } from '@/ui/theme';

import { canSave } from './entry-facts';
import type { Entry } from './use-entry';

type KeypadButtonsProps = {
  entry: Entry;
  onNext: () => void;
  /** To where the person came from: out of the sheet, or to the details of a stored entry. */
  onBack: () => void;
};

export function KeypadButtons({ entry, onNext, onBack }: KeypadButtonsProps) {
  const t = useText();
  const { facts, books, stored } = entry;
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
        disabled={!amountFits(facts.amount) || books.writableWallets.length === 0}
        onPress={onNext}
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

export function DetailsButtons({ entry, busy, onBack, onSave, onDelete, onClose }: DetailsButtonsProps) {
  const t = useText();
  const { form, facts, stored } = entry;
  const { standing } = facts;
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
