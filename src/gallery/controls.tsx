import { useState, type ReactNode } from 'react';
import { ScrollView, Text, View, type ViewStyle } from 'react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { AnimatedNumber } from '@/ui/animated-number';
import { Avatar } from '@/ui/avatar';
import { Badge, Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { Calculating } from '@/ui/calculating';
import { Card, KpiCard } from '@/ui/card';
import { Checkbox, FieldRow, Radio } from '@/ui/choice';
import { DateField } from '@/ui/date-field';
import { Disclaimer } from '@/ui/disclaimer';
import { Disclosure } from '@/ui/disclosure';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { Field, Input } from '@/ui/field';
import { FoldHead } from '@/ui/fold-head';
import { BackButton, ModalHeader } from '@/ui/headers';
import { SYSTEM } from '@/ui/illustrations';
import { MoneyInput } from '@/ui/money-input';
import { formColumn } from '@/ui/responsive';
import { SkeletonScreen } from '@/ui/skeleton';
import { Switch } from '@/ui/switch';
import { TabBar, UnderlineTabs } from '@/ui/tabs';
import { TextLink } from '@/ui/text-link';
import { colors, radius, spacing, text } from '@/ui/theme';

/**
 * `as const` keeps the keys as literals, so the state type below becomes 'month' | 'year' | 'all'.
 * Without it each key would widen to string and a mistyped key would pass the type check.
 */
const TABS = [
  { key: 'month', label: 'Month' },
  { key: 'year', label: 'Year' },
  { key: 'all', label: 'Since the beginning' },
] as const;

/**
 * The caller's style comes last in the array, so it wins over the defaults: the chip row passes
 * `gap: spacing.sm` and gets that instead of `spacing.md`, while the row direction stays.
 */
function Row({ children, style }: { children: ReactNode; style?: ViewStyle }) {
  return <View style={[{ flexDirection: 'row', gap: spacing.md }, style]}>{children}</View>;
}

/**
 * The heading and the children are siblings in one column, so a single gap spaces them all. Space
 * between groups comes from the scroll container instead, with its larger step.
 */
export function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={{ gap: spacing.md }}>
      <Text style={text.h3}>{title}</Text>
      {children}
    </View>
  );
}

export default function ControlsPage() {
  return (
    <AppStandIn>
      <Controls />
    </AppStandIn>
  );
}

function Controls() {
  // Drives both TabBar and UnderlineTabs: choosing "Year" in either sets 'year' and both show it
  // as active.
  const [tab, setTab] = useState<(typeof TABS)[number]['key']>('month');
  // Kept as text, not as a number, and starts with a fraction to show how the field presents one.
  // The "Locked" field beside it has a constant value, so it shows 250000 whatever is typed here.
  const [amount, setAmount] = useState('1234567.5');
  // Year, month, day as text. The field below it starts from an empty string instead, which is how
  // this page says that no date is chosen.
  const [date, setDate] = useState('2025-01-05');
  const [noDate, setNoDate] = useState('');
  // Shared by the disclosure and the archive heading, so toggling one opens or closes both.
  const [open, setOpen] = useState(false);
  // Each press on "Change" multiplies the held figure by 1.1: 1,284,500,000 becomes 1,412,950,000,
  // then 1,554,245,000. Products soon carry fractions, so the formatter rounds before it groups
  // the digits.
  const [worth, setWorth] = useState(1_284_500_000);
  // Counts finished slow saves and stands in that button's title, so the label changes one second
  // after the press and not at once.
  const [saves, setSaves] = useState(0);
  // One flag behind two opposite switches. "Leave out" shows the negation and negates again on
  // change: switching it on passes true, stores false, and "Remind me" goes off. Both negations
  // are needed, or the two would fall out of step.
  const [reminded, setReminded] = useState(true);

  // Some samples are edge cases and should stay odd: an avatar name with a leading space, an empty
  // name, and `deltaUp` as true, false and null, where null goes with "No change". The dark row is
  // there for the chips marked `onDark`, which need a dark ground behind them.
  return (
    <ScrollView
      style={{ backgroundColor: colors.white }}
      contentContainerStyle={[formColumn, { padding: spacing.md, gap: spacing.xl }]}
    >
      <Group title="Buttons">
        <Button title="Primary" onPress={() => {}} />
        <Button title="Priority" variant="priority" onPress={() => {}} />
        <Button title="Secondary" variant="secondary" onPress={() => {}} />
        <Button title="Ghost" variant="ghost" onPress={() => {}} />
        <Button title="Line" variant="line" onPress={() => {}} />
        <Button title="Negative" variant="negative" onPress={() => {}} />
        <Button title="Disabled" disabled onPress={() => {}} />
        <Row>
          <Button title="Small" size="sm" onPress={() => {}} />
          <Button
            title={`Slow save ${saves}`}
            size="sm"
            variant="line"
            onPress={async () => {
              // Keeps the promise returned by this handler pending for a second, so the button has
              // a press that takes time.
              await new Promise((resolve) => setTimeout(resolve, 1000));
              // Uses the updater form because the handler may be a second old by now. Two
              // overlapping saves begun at 0 give 2; with `saves + 1` both would write 1.
              setSaves((count) => count + 1);
            }}
          />
        </Row>
      </Group>

      <Group title="Fields">
        <Field label="Name" hint="As the bank writes it.">
          <Input placeholder="Enter asset name" />
        </Field>
        <FieldRow>
          <Field label="Amount">
            <MoneyInput value={amount} onChangeText={setAmount} placeholder="0" />
          </Field>
          <Field label="Locked">
            <MoneyInput value="250000" onChangeText={setAmount} readOnly />
          </Field>
        </FieldRow>
        <Field label="Date">
          <DateField value={date} onChange={setDate} weekday />
        </Field>
        <Field label="No date yet">
          <DateField value={noDate} onChange={setNoDate} />
        </Field>
        <Disclosure title="What we assume" open={open} onToggle={() => setOpen(!open)}>
          <Field label="Inflation">
            <Input placeholder="3" />
          </Field>
        </Disclosure>
        <FoldHead title="Archived (2)" open={open} onToggle={() => setOpen(!open)} />
        <Row style={{ alignItems: 'center' }}>
          <Checkbox checked />
          <Checkbox checked={false} />
          <Radio checked />
          <Radio checked={false} />
          <Switch label="Remind me" value={reminded} onChange={setReminded} />
          <Switch label="Leave out" value={!reminded} onChange={(out) => setReminded(!out)} />
          <Switch label="Locked" value onChange={() => {}} disabled />
        </Row>
      </Group>

      <Group title="Tabs and chips">
        <TabBar tabs={TABS} active={tab} onChange={setTab} />
        <Card>
          <UnderlineTabs tabs={TABS} active={tab} onChange={setTab} bleed={16} />
          <Text style={[text.muted, { marginTop: spacing.md }]}>The card below the tabs.</Text>
        </Card>
        <Row style={{ flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm }}>
          <Chip label="All" active onPress={() => {}} />
          <Chip label="Cash" active={false} onPress={() => {}} />
          <Chip label="Date range" icon="CalendarBlank" active={false} onPress={() => {}} />
          <Badge label="Viewer" />
          <Badge label="+12.4%" tone="gain" />
          <Badge label="−3.1%" tone="loss" />
        </Row>
      </Group>

      <Row style={{ padding: spacing.md, borderRadius: radius.lg, backgroundColor: colors.forest }}>
        <Chip label="1 year" active onDark onPress={() => {}} />
        <Chip label="6 months" active={false} onDark onPress={() => {}} />
      </Row>
      <Row>
        <TextLink title="Add another" onPress={() => {}} />
        <TextLink title="Remove" danger onPress={() => {}} />
        <TextLink title="Not yet" disabled onPress={() => {}} />
      </Row>

      <Group title="Figures">
        <AnimatedNumber
          value={worth}
          format={(value) => `${Math.round(value).toLocaleString('en')} ₫`}
          style={text.display}
          fit
        />
        <Button title="Change" size="sm" variant="secondary" onPress={() => setWorth((held) => held * 1.1)} />
        <Row>
          <KpiCard label="Assets" value="1,284,500,000 ₫" deltaLabel="4.2%" deltaUp />
          <KpiCard label="Debts" value="84,500,000 ₫" tone="danger" deltaLabel="1.2%" deltaUp={false} />
        </Row>
        <Row>
          <KpiCard label="Savings rate" value="32%" tone="positive" deltaLabel="No change" deltaUp={null} />
          <KpiCard label="Flat" value="12 months" flat />
        </Row>
      </Group>

      <Group title="Headers and avatars">
        <ModalHeader title="New asset" onClose={() => {}} />
        <Row style={{ alignItems: 'center' }}>
          <BackButton />
          <Avatar name=" linh" />
          <Avatar name="" />
          <Avatar name="Bin" uri="animal:cat" size={48} />
          <Avatar name="Mai" uri="member:04" size={64} />
        </Row>
      </Group>

      <Group title="Notices">
        <ErrorBanner message="The connection was lost. What you see may be out of date." onRetry={() => {}} />
        <ErrorBanner message="This debt has no interest rate yet." />
        <EmptyState
          image={SYSTEM.listEmpty}
          title="No entries yet"
          sub="Add the first one and this month begins to take shape."
          action={<Button title="Add an entry" size="sm" onPress={() => {}} />}
        />
        <Disclaimer text="Figures are estimates and no investment advice." />
      </Group>

      <Group title="Waiting">
        <Calculating label="Running 1,000 futures…" />
        <Calculating label="Computing" compact />
        <SkeletonScreen parts={['summary', 'chart', 'cards', 'list']} count={2} />
      </Group>
    </ScrollView>
  );
}
