/*
 * Opens toasts, questions, sheets and primers, by button or from the `open` parameter of the
 * address. One string names the open sheet or primer, so at most one of those is visible at a
 * time, and closing sets it to null. Toasts and questions go through hooks that belong to the two
 * providers, which is why the page component only wraps and the inner one calls them. A question's
 * answer arrives as a promise and, when asked through `ask`, is written into the group heading.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { ScrollView, Text } from 'react-native';

import { Button } from '@/ui/button';
import { ConfirmProvider, useConfirm } from '@/ui/confirm';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import { SYSTEM } from '@/ui/illustrations';
import { Primer } from '@/ui/primer';
import { formColumn } from '@/ui/responsive';
import { SelectField } from '@/ui/select-field';
import { Sheet } from '@/ui/sheet';
import { colors, spacing, text } from '@/ui/theme';
import { ToastProvider, useToast } from '@/ui/toast';

import { Group } from './controls';

/** `?open=form` shows the page with that overlay open. */
export default function OverlaysPage() {
  return (
    <ConfirmProvider>
      <ToastProvider>
        <Overlays />
      </ToastProvider>
    </ConfirmProvider>
  );
}

/**
 * Shared by the delete button, the button inside the form sheet and the `question` parameter, so
 * all three put the same question.
 */
const DELETION = {
  title: 'Delete this wallet?',
  message: 'Its 248 entries go with it. This cannot be undone.',
  image: SYSTEM.warning,
  confirmLabel: 'Delete',
  danger: true,
};

function Overlays() {
  const show = useToast();
  const confirm = useConfirm();
  const [answer, setAnswer] = useState('no answer yet');
  const { open: first } = useLocalSearchParams<{ open?: string }>();
  // The parameter is only the starting value: a later change of it does not open or close a sheet.
  // 'question' and 'toast' match no sheet or primer, and the effect below deals with them.
  const [open, setOpen] = useState<string | null>(first ?? null);
  // Chooses between two contents of the form sheet. When true, the wallet choice takes the place
  // of the fields and the sheet gets a second title with a close handler of its own, which goes
  // back to the fields and leaves `open` alone.
  const [sub, setSub] = useState(false);
  const [loan, setLoan] = useState<'annuity' | 'flat'>('annuity');
  // Dates are year-month-day strings. This one equals the quick choice labelled 'Today', which is
  // a fixed day as well and does not follow the clock.
  const [date, setDate] = useState('2025-01-05');
  const close = () => setOpen(null);

  // Waits until the question is settled and then shows the answer in the group heading; until then
  // the earlier answer stays there. With `danger` it puts the deletion question, otherwise one
  // with nothing but a title.
  async function ask(danger: boolean) {
    const yes = await confirm(danger ? DELETION : { title: 'Close the month of March?' });
    setAnswer(yes ? 'yes' : 'no');
  }

  useEffect(() => {
    // The answer is dropped, so the heading keeps 'no answer yet' for a question that came from
    // the address. The effect runs again if `confirm` or `show` gets a new identity, and would
    // then ask once more.
    if (first === 'question') void confirm(DELETION);
    if (first !== 'toast') return;
    // Repeats the toast every second for as long as the page stays mounted, with the first one a
    // second after it opens.
    const stay = setInterval(() => show('Changes saved'), 1000);
    // Without this the timer would outlive the page and go on calling `show`, and a rerun of the
    // effect would add a second timer.
    return () => clearInterval(stay);
  }, [first, confirm, show]);

  return (
    <ScrollView
      style={{ backgroundColor: colors.white }}
      contentContainerStyle={[formColumn, { padding: spacing.md, gap: spacing.lg }]}
    >
      <Group title="Toast">
        <Button title="Success" onPress={() => show('Changes saved')} />
        <Button
          title="Long error"
          variant="negative"
          onPress={() =>
            show(
              'The entry could not be saved because the month it belongs to has been closed by Linh in the meantime. Reopen the month or choose a later date, then save again. Nothing has been changed.',
              'error',
            )
          }
        />
      </Group>
      <Group title={`Question: ${answer}`}>
        <Button title="Ask" onPress={() => ask(false)} />
        <Button title="Ask about deleting" variant="negative" onPress={() => ask(true)} />
        <Button
          title="Notice"
          variant="secondary"
          onPress={() =>
            void confirm({
              title: 'This month is closed',
              message: 'Entries before 1 April can no longer be changed.',
              image: SYSTEM.warning,
              confirmLabel: 'Got it',
              dismissOnly: true,
            })
          }
        />
      </Group>
      <Group title="Sheet">
        <Button title="Short sheet" variant="line" onPress={() => setOpen('short')} />
        <Button title="Form sheet" variant="line" onPress={() => setOpen('form')} />
        <Button title="Long sheet" variant="line" onPress={() => setOpen('long')} />
        <SelectField
          label="Interest method"
          hint="As your contract names it."
          value={loan}
          onChange={setLoan}
          options={[
            {
              value: 'annuity',
              title: 'Reducing balance',
              sub: 'Interest on what is still owed; most home loans.',
            },
            { value: 'flat', title: 'Flat rate', sub: 'Interest on the first amount for the whole term.' },
          ]}
        />
      </Group>
      <Group title="Primer">
        <Button title="Notifications" variant="ghost" onPress={() => setOpen('primer')} />
        <Button title="Lock" variant="ghost" onPress={() => setOpen('lock')} />
      </Group>

      <Sheet visible={open === 'short'} onClose={close} title="Sort by">
        <Text style={text.body}>Newest first</Text>
        <Text style={text.body}>Largest first</Text>
      </Sheet>

      <Sheet
        visible={open === 'form'}
        onClose={close}
        title="New subscription"
        maxHeightRatio={0.92}
        sub={sub ? { title: 'Choose a wallet', onClose: () => setSub(false) } : undefined}
      >
        {sub ? (
          <Button title="Cash" variant="secondary" onPress={() => setSub(false)} />
        ) : (
          <>
            <Field label="Name">
              <Input placeholder="e.g. Music" />
            </Field>
            <Field label="Next payment">
              <DateField
                value={date}
                onChange={setDate}
                weekday
                quick={[
                  { date: '2025-01-05', label: 'Today' },
                  { date: '2025-01-04', label: 'Yesterday' },
                ]}
              />
            </Field>
            <Field label="Note">
              <Input multiline placeholder="Family plan, shared with…" />
            </Field>
            <Button title="Choose a wallet" variant="line" onPress={() => setSub(true)} />
            <Button title="Ask inside" variant="secondary" onPress={() => ask(true)} />
            <Button title="Save" onPress={() => show('Saved inside the sheet')} />
          </>
        )}
      </Sheet>

      <Sheet
        visible={open === 'long'}
        onClose={close}
        title="A long heading that needs a second line to be read"
      >
        {Array.from({ length: 40 }, (_, row) => (
          <Text key={row} style={text.body}>
            Row {row + 1}
          </Text>
        ))}
      </Sheet>

      <Primer
        visible={open === 'primer'}
        art={SYSTEM.turnOnNotification}
        title="Never miss a payment"
        body={['We remind you the day before a bill is due.', 'You choose what you hear about, and when.']}
        confirmLabel="Turn on"
        onConfirm={close}
        cancelAsIcon
        onCancel={close}
      />
      <Primer
        visible={open === 'lock'}
        art={SYSTEM.inviteMember}
        title="Two ways to add a person"
        body={['Add a name only, or invite somebody to sign in with an account of their own.']}
        confirmLabel="Invite"
        onConfirm={close}
        secondaryLabel="Add a name"
        onSecondary={close}
        cancelLabel="Not now"
        onCancel={close}
      />
    </ScrollView>
  );
}
