/*
 * Lets a person set a calendar date by stepping a day back or forth, by the platform's picker or,
 * where `quick` is given, by a card of ready dates that also leads to the picker. The parent owns
 * the date; the state here covers only the card and the step from card to picker. Arrows, chips
 * and picker all report through `change`, and the text on display is worked out anew from `value`
 * on each render.
 */
import { useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { addDays, weekdayOf } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { isCalendarDate } from '@/core/dates';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useHeardChange } from '@/ui/announce';
import { Button } from '@/ui/button';
import { useDatePicker } from '@/ui/date-picker';
import { DialogCard } from '@/ui/dialog-card';
import { fieldStyles, useField } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useNarrowRow } from '@/ui/row-picture';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';
import { useNoteChange } from '@/ui/unsaved';

/**
 * `date` is the chip's key and is compared with the field's value to mark the chip, so the dates
 * must differ from one another and be written in the same form as `value`.
 */
type QuickDate = { date: string; label: string };

type DateFieldProps = {
  /** A calendar date, or nothing chosen. */
  value: string | null | undefined;
  /**
   * Gets the new date at once with each step of an arrow, each chip and each pick; the card's Done
   * button only closes the card.
   */
  onChange: (date: string) => void;
  /** Offered on a card before the platform's picker. */
  quick?: readonly QuickDate[];
  /** Shows the weekday before the date. */
  weekday?: boolean;
};

export function DateField({ value, onChange, quick, weekday = false }: DateFieldProps) {
  const t = useText();
  const { label, refusal, noteId, amend, hold } = useField();
  const formatDate = useDateFormat();
  const [cardOpen, setCardOpen] = useState(false);
  // Set while the card is closing and the picker is to follow. It is a ref because nothing drawn
  // depends on it, and `cardGone` reads it outside of a render.
  const pickerNext = useRef(false);

  const today = useToday();
  // Guards the date arithmetic below: a value that is no calendar date counts as nothing chosen.
  const chosen = isCalendarDate(value) ? value : null;
  // Where the arrows and the picker start. With nothing chosen that is today, so the first press
  // on an arrow gives yesterday or tomorrow, never today itself.
  const reference = chosen ?? today;
  const noteChange = useNoteChange(value);
  // The one way out for a new date. Calling `onChange` directly would leave out the field's
  // `amend` and the note for unsaved changes.
  const change = (date: string) => {
    amend();
    noteChange(date);
    onChange(date);
  };
  // A phone's picker keeps the hour, and its clock can differ from the app's: for days long ago, and after a journey until
  // the app starts anew. From midnight that would lead into another day.
  const picker = useDatePicker(new Date(`${reference}T12:00:00`), change);

  const date = formatDate(value);
  // The weekday names are one translated text parted by "|". Each translation must list them in
  // the order in which `weekdayOf` counts, from 0: a result of 2 takes the third name.
  const dayName = chosen && t('common.dateWeekdays').split('|')[weekdayOf(chosen)];
  const dated = weekday && dayName ? t('common.dateWithWeekday', { weekday: dayName, date }) : date;
  // Goes by `value`, not by `chosen`: a text that is no calendar date is still shown as
  // `formatDate` gives it, only without a weekday.
  const shown = value ? dated : t('common.pickDate');
  useHeardChange(shown);
  const narrow = useNarrowRow();

  // An empty `quick` list still opens the card, just without chips; only a missing one leads
  // straight to the picker.
  function open() {
    amend();
    if (quick) setCardOpen(true);
    else picker.open();
  }

  // Closes the card in either case. A picker that cannot open at once has to wait for `cardGone`,
  // so only the wish for it is noted here.
  function pickOther() {
    setCardOpen(false);
    if (picker.opensAtOnce) picker.open();
    else pickerNext.current = true;
  }

  // Runs after every closing of the card, also by Done or a chip; the flag tells those apart from
  // the wish for another date. It is cleared afterwards, or the next plain closing would bring up
  // the picker too.
  function cardGone() {
    if (pickerNext.current) picker.open();
    pickerNext.current = false;
  }

  return (
    <View role="group" aria-label={label} style={styles.row}>
      {!narrow && (
        <View>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('common.pickDate')}
            onPress={open}
            style={({ pressed }) => [styles.calendar, pressed && styles.pressed]}
          >
            <Icon name="CalendarBlank" size={24} color={colors.slate} />
          </Pressable>
          {!quick && picker.cover}
        </View>
      )}
      <View style={[fieldStyles.box, styles.box, refusal && fieldStyles.refused]}>
        <DayArrow
          name="CaretLeft"
          label={t('common.prevDay')}
          onPress={() => change(addDays(reference, -1))}
        />
        <View style={styles.dateBox}>
          <Pressable
            ref={hold}
            accessibilityRole="button"
            accessibilityLabel={shown}
            aria-live="polite" // The arrows keep the focus, and say nothing of the day they lead to.
            aria-describedby={noteId}
            onPress={open}
            style={styles.date}
          >
            <FitText minimumFontScale={narrow ? 0.5 : 0.8} style={[styles.shown, !value && styles.nothing]}>
              {shown}
            </FitText>
          </Pressable>
          {!quick && picker.cover}
        </View>
        <DayArrow
          name="CaretRight"
          label={t('common.nextDay')}
          onPress={() => change(addDays(reference, 1))}
        />
      </View>
      {picker.element}
      {quick && (
        <DialogCard
          visible={cardOpen}
          onCancel={() => setCardOpen(false)}
          onGone={cardGone}
          label={shown}
          below={
            <>
              <View>
                <Button variant="secondary" title={t('common.pickOtherDate')} onPress={pickOther} />
                {picker.cover}
              </View>
              <Button title={t('common.done')} onPress={() => setCardOpen(false)} />
            </>
          }
        >
          <Text role="heading" maxFontSizeMultiplier={1.4} style={styles.title}>
            {shown}
          </Text>
          <View style={styles.chips}>
            {quick.map((choice) => (
              <QuickChip
                key={choice.date}
                label={choice.label}
                spoken={`${choice.label} ${formatDate(choice.date)}`}
                active={choice.date === value}
                onPress={() => {
                  // Reports the date before the card closes. `pickerNext` stays false, so no
                  // picker follows.
                  change(choice.date);
                  setCardOpen(false);
                }}
              />
            ))}
          </View>
        </DialogCard>
      )}
    </View>
  );
}

type DayArrowProps = { name: 'CaretLeft' | 'CaretRight'; label: string; onPress: () => void };

/**
 * The circle is 32 points wide and `hitSlop` adds 6 on each side, which makes a touch area of 44.
 */
function DayArrow({ name, label, onPress }: DayArrowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [styles.arrow, pressed && styles.arrowPressed]}
    >
      <Icon name={name} size={16} color={colors.forest} />
    </Pressable>
  );
}

/**
 * `spoken` adds the formatted date to the label, since a short label alone does not tell a
 * listener which day it sets.
 */
type QuickChipProps = { label: string; spoken: string; active: boolean; onPress: () => void };

function QuickChip({ label, spoken, active, onPress }: QuickChipProps) {
  return (
    <Pressable
      {...toggled(active)}
      accessibilityLabel={spoken}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, pressed && styles.chipPressed, active && styles.chipActive]}
    >
      <Text style={[styles.chipLabel, active && styles.chipActiveLabel]}>{label}</Text>
    </Pressable>
  );
}

/**
 * `dateBox` takes the width that the two arrows leave, and its `minWidth` of 0 lets it become
 * narrower than its text, which `FitText` then has to fit.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  calendar: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  pressed: { backgroundColor: colors.neutral },
  box: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: 7 },
  dateBox: { flex: 1, minWidth: 0 },
  date: { minHeight: 44, justifyContent: 'center' },
  shown: { ...text.title, textAlign: 'center' },
  nothing: { color: colors.tertiary },
  arrow: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  arrowPressed: { backgroundColor: colors.border },
  title: { fontSize: font.h3, fontFamily: fontFamily.bold, color: colors.ink, textAlign: 'center' },
  chips: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: spacing.sm,
    marginTop: spacing.sm,
  },
  chip: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
    backgroundColor: colors.white,
  },
  chipPressed: { backgroundColor: colors.cloud },
  chipActive: { borderColor: colors.green, backgroundColor: colors.mint },
  chipLabel: { fontSize: font.body, fontFamily: fontFamily.regular, color: colors.slate },
  chipActiveLabel: { fontFamily: fontFamily.semibold, color: colors.forest },
});
