import DateTimePicker from '@react-native-community/datetimepicker';
import { useState, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { useSystemLocale } from '@/core/language';
import { localISODate } from '@/core/today';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { DialogCard } from '@/ui/dialog-card';
import { colors, spacing } from '@/ui/theme';

const LATEST_DATE = new Date(2100, 0, 1);

export type DatePicker = {
  open: () => void;
  /** What the picker needs in the tree. */
  element: ReactNode;
  /** Lies over whatever opens the picker, where only a tap on itself does. */
  cover: ReactNode;
  /** Whether it can open while another overlay is still closing. */
  opensAtOnce: boolean;
};

/** The platform's date picker, starting at `start`; a dismissal reports nothing. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  const t = useText();
  const locale = useSystemLocale();
  const [draft, setDraft] = useState<Date | null>(null);
  const dismiss = () => setDraft(null);

  const element = (
    <DialogCard
      visible={draft !== null}
      onCancel={dismiss}
      label={t('common.pickDate')}
      below={
        <Button
          title={t('common.done')}
          onPress={() => {
            if (draft) onPick(localISODate(draft));
            dismiss();
          }}
        />
      }
    >
      <DateTimePicker
        mode="date"
        display="inline"
        themeVariant="light"
        accentColor={colors.green600}
        locale={locale}
        value={draft ?? start}
        maximumDate={LATEST_DATE}
        onValueChange={(_event, date) => setDraft(date)}
        style={styles.calendar}
      />
    </DialogCard>
  );
  return { open: () => setDraft(start), element, cover: null, opensAtOnce: false };
}

const styles = StyleSheet.create({
  // The system decides how wide it is.
  calendar: { alignSelf: 'center', marginHorizontal: -spacing.md },
});
