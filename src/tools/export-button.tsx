/*
 * Builds a calculator's CSV when pressed, names it after the tool and today's date, and passes it
 * to the share function. A toast reports failure; success shows none.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { safeFileName } from '@/core/csv';
import { useErrorText } from '@/core/errors';
import { shareCsv } from '@/core/share-csv';
import { today } from '@/core/today';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

type ExportButtonProps = {
  /**
   * Part of each text key used below, so a new tool needs its own texts under the same names.
   */
  tool: 'loan' | 'debtPayoff';
  /** The text of the whole file. */
  csv: () => string;
};

/** Hands a calculator's result out as a file. Enter in an input does not press it. */
export function ExportButton({ tool, csv }: ExportButtonProps) {
  const t = useText();
  const errorText = useErrorText();
  const showToast = useToast();
  const [exporting, setExporting] = useState(false);

  async function share() {
    setExporting(true);
    try {
      const name = safeFileName(`${t(`tools.${tool}.csvName`)}-${today()}`, 'csv');
      // The text is built inside the `try`, so an error while building it is reported like one
      // while sharing.
      const outcome = await shareCsv(name, csv(), t(`tools.${tool}.title`));
      if (outcome === 'unavailable') showToast(t(`tools.${tool}.exportUnavailable`), 'error');
    } catch (cause) {
      showToast(errorText(cause, `tools.${tool}.exportFailed`), 'error');
    }
    // Reached after a failure too, as the catch ends normally; otherwise the button would stay
    // disabled.
    setExporting(false);
  }

  return (
    <View style={styles.export}>
      <Button
        variant="secondary"
        title={t(exporting ? 'common.saving' : `tools.${tool}.export`)}
        disabled={exporting}
        onPress={share}
      />
      <Text style={text.fine}>{t('exportData.excelNote')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ export: { gap: spacing.sm } });
