import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { InfoBox } from '@/ui/info-box';
import { Sheet } from '@/ui/sheet';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { toggled } from '@/ui/toggled';

const DAYS = Array.from({ length: 31 }, (_, index) => index + 1);

/** The payday as it is set: "Day 25 of each month". */
export function usePaydayText(): string {
  const t = useText();
  const { payday } = useHf();
  return payday === 1 ? t('flow.account.paydayCalendar') : t('flow.account.paydayValue', { day: payday });
}

/** What a period is, and where to change that. */
export function PaydayLink() {
  const t = useText();
  const payday = usePaydayText();
  const [open, setOpen] = useState(false);
  return (
    <>
      <TextLink title={`${t('flow.account.payday')} · ${payday}`} onPress={() => setOpen(true)} atStart />
      <PaydaySheet visible={open} onClose={() => setOpen(false)} />
    </>
  );
}

/** Chooses the day on which a pay cycle begins. */
export function PaydaySheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const t = useText();
  const showToast = useToast();
  const { payday, setPayday } = useHf();

  async function pick(day: number) {
    onClose();
    const { error } = await setPayday(day);
    if (error) showToast(t('flow.account.syncFail'), 'error');
  }

  return (
    <Sheet visible={visible} onClose={onClose} title={t('flow.account.payday')}>
      <InfoBox>
        <Text style={text.muted}>{t('flow.account.paydayHint')}</Text>
      </InfoBox>
      <View style={styles.days}>
        {DAYS.map((day) => (
          <View key={day} style={styles.cell}>
            <Pressable
              {...toggled(day === payday)}
              hitSlop={4}
              onPress={() => void pick(day)}
              style={({ pressed }) => [
                styles.day,
                day === payday && styles.chosen,
                pressed && styles.pressed,
              ]}
            >
              <Text allowFontScaling={false} style={[styles.number, day === payday && styles.chosenNumber]}>
                {day}
              </Text>
            </Pressable>
          </View>
        ))}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  days: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 360,
    rowGap: spacing.sm,
  },
  // Seven in a row, as in a calendar.
  cell: { width: '14.28%', alignItems: 'center' },
  day: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  chosen: { backgroundColor: colors.forest },
  pressed: { opacity: 0.6 },
  number: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
  chosenNumber: { color: colors.brightGreen },
});
