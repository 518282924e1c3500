import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useSheetForm } from '@/core/kept-form';
import { today } from '@/core/today';
import { AmountRow } from '@/entry/amount-panel';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { refreshFlowReminders } from '@/reminders/flow-reminders';
import { FieldWarning } from '@/spending-ui/field-warning';
import { HfLookRow } from '@/spending-ui/looks/look-choices';
import { colorForName, type Look } from '@/spending/looks';
import { fetchSubscription, saveSubscription } from '@/spending/planning-requests';
import type { Subscription, SubscriptionPrice } from '@/spending/records';
import { SUB_CYCLES } from '@/spending/subscription-schedule';
import { Chip } from '@/ui/badge';
import { DateField } from '@/ui/date-field';
import { Field, fieldStyles, Input } from '@/ui/field';
import { KeptSheet } from '@/ui/kept-sheet';
import { spacing } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { type PlanPage, PlanSheet } from '../plan-sheet';
import { useNextDue } from './due-text';
import {
  canSaveSubscription,
  replacedPrice,
  SHARE_KINDS,
  SHARED_WITH_MAX,
  SUB_NAME_MAX,
  SUB_NOTE_MAX,
  type SubscriptionForm,
  subscriptionFormOf,
  subscriptionInputOf,
} from './subscription-form';
import { useSubscriptionLook } from './use-subscription-look';

export const NEW_SUBSCRIPTION = 'new subscription';

type SubscriptionSheetProps = {
  visible: boolean;
  /** The one to edit, as it is stored; null for a new one. */
  subscription: Subscription | null;
  /** Its prices, oldest first. */
  prices?: readonly SubscriptionPrice[];
  onClose: () => void;
  /** Reads the subscriptions anew. */
  onSaved: () => Promise<void>;
};

/** Enters a subscription or changes it. */
export function SubscriptionSheet({ visible, ...props }: SubscriptionSheetProps) {
  return (
    <KeptSheet
      name={props.subscription ? 'edited subscription' : NEW_SUBSCRIPTION}
      visible={visible}
      onClose={props.onClose}
    >
      {(close) => (
        <TypedAmounts>
          <OpenSheet key={props.subscription?.id} {...props} onClose={close} />
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

const NONE: readonly SubscriptionPrice[] = [];

function OpenSheet({
  subscription,
  prices = NONE,
  onClose,
  onSaved,
}: Omit<SubscriptionSheetProps, 'visible'>) {
  const t = useText();
  const lookOf = useSubscriptionLook();
  const { busy, write } = useWrite();
  const [day] = useState(today);
  const nextDue = useNextDue();
  const [opened] = useState(() => ({
    ...subscriptionFormOf(subscription, prices, day),
    ...(subscription && { nextDue: nextDue(subscription) }),
  }));
  const [form, setForm] = useSheetForm(
    () => opened,
    // The same on every day.
    subscription ? subscriptionFormOf(subscription, prices, subscription.next_due) : undefined,
  );
  // New ones come in different colours.
  const [ownLook] = useState<Look>(() =>
    subscription ? lookOf(subscription) : { glyph: 'receipt', color: colorForName(String(Date.now())) },
  );
  const change = (part: Partial<SubscriptionForm>) => setForm((latest) => ({ ...latest, ...part }));
  const look = form.look ?? ownLook;
  // The price of another cycle counts from its first payment on.
  const repriced = form.amount > 0 && form.amount !== opened.amount && form.cycle === opened.cycle;

  /** With what another device has changed meanwhile; one that is gone is refused with its reason. */
  async function send() {
    const latest = subscription && (await fetchSubscription(subscription.id));
    if (latest?.error) return latest;
    const stored = latest?.data ?? { subscription, prices };
    const input = subscriptionInputOf({
      form,
      opened,
      stored: stored.subscription,
      prices: stored.prices,
      color: ownLook.color,
      today: day, // The dates that the form shows are those saved.
    });
    return saveSubscription(input);
  }

  async function save() {
    const saved = await write(send, {
      done: t('flow.subs.saved'),
      then: onClose,
      refresh: onSaved,
    });
    if (saved) refreshFlowReminders();
  }

  return (
    <PlanSheet
      title={t(subscription ? 'flow.subs.edit' : 'flow.subs.add')}
      maxHeightRatio={0.95}
      onClose={onClose}
      save={{ busy, ready: canSaveSubscription(form), onPress: () => void save() }}
      look={{
        title: t('flow.subs.logo'),
        value: look,
        onChange: (picked) => change({ look: picked }),
        arts: ['logo'],
        logoQuery: form.name.trim(),
      }}
      amount={{ title: t('flow.subs.amount'), value: form.amount, onChange: (amount) => change({ amount }) }}
    >
      {(open) => (
        <Fields
          form={form}
          look={look}
          repriced={subscription !== null && repriced}
          corrected={prices.every(({ effective_from: on }) => on >= form.priceFrom)}
          replaced={replacedPrice(form, opened, prices, day)}
          onChange={change}
          onOpen={open}
        />
      )}
    </PlanSheet>
  );
}

type FieldsProps = {
  form: SubscriptionForm;
  look: Look;
  /** An amount that is another than the one stored holds from a date on. */
  repriced: boolean;
  /** That date leaves no older price, so the history won't show a change. */
  corrected: boolean;
  /** A price still to come that is lost by saving. */
  replaced: SubscriptionPrice | undefined;
  onChange: (part: Partial<SubscriptionForm>) => void;
  onOpen: (page: PlanPage) => void;
};

function Fields({ form, look, repriced, corrected, replaced, onChange, onOpen }: FieldsProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { baseCurrency, money } = useApp();
  return (
    <>
      <Field label={t('flow.subs.logo')}>
        <HfLookRow look={look} onPress={() => onOpen('look')} />
      </Field>
      <Field label={t('flow.subs.name')}>
        <Input
          value={form.name}
          onChangeText={(name) => onChange({ name })}
          maxLength={SUB_NAME_MAX}
          placeholder={t('flow.subs.namePh')}
        />
      </Field>
      <Field label={t('flow.subs.amount')}>
        <AmountRow value={form.amount} currency={baseCurrency} onPress={() => onOpen('amount')} />
      </Field>
      <Chips
        label={t('flow.subs.cycleLabel')}
        choices={SUB_CYCLES.map((cycle) => ({ key: cycle, label: t(`flow.subs.cycle.${cycle}`) }))}
        chosen={form.cycle}
        onChoose={(cycle) => onChange({ cycle })}
      />
      <Field label={t('flow.subs.nextDue')}>
        <DateField value={form.nextDue} onChange={(nextDue) => onChange({ nextDue })} />
      </Field>
      {repriced && (
        <Field
          label={t('flow.subs.priceFrom')}
          hint={t(corrected ? 'flow.subs.priceCorrectedHint' : 'flow.subs.priceFromHint')}
        >
          <DateField value={form.priceFrom} onChange={(priceFrom) => onChange({ priceFrom })} />
        </Field>
      )}
      {replaced && (
        <FieldWarning>
          {t('flow.subs.replacesPlanned', {
            amount: money(replaced.amount),
            date: formatDate(replaced.effective_from),
          })}
        </FieldWarning>
      )}
      <Chips
        label={t('flow.subs.shareLabel')}
        choices={SHARE_KINDS.map((kind) => ({ key: kind, label: t(`flow.subs.share.${kind}`) }))}
        chosen={form.shareKind}
        onChoose={(shareKind) => onChange({ shareKind })}
      />
      {form.shareKind === 'shared' && (
        <Field label={t('flow.subs.sharedWith')}>
          <Input
            value={form.sharedWith}
            onChangeText={(sharedWith) => onChange({ sharedWith })}
            maxLength={SHARED_WITH_MAX}
            placeholder={t('flow.subs.sharedWithPh')}
          />
        </Field>
      )}
      <Field label={t('flow.add.note')}>
        <Input
          multiline
          value={form.note}
          onChangeText={(note) => onChange({ note })}
          maxLength={SUB_NOTE_MAX}
          placeholder={t('flow.subs.notePh')}
        />
      </Field>
    </>
  );
}

type ChipsProps<Key extends string> = {
  label: string;
  choices: readonly { key: Key; label: string }[];
  chosen: Key;
  onChoose: (key: Key) => void;
};

function Chips<Key extends string>({ label, choices, chosen, onChoose }: ChipsProps<Key>) {
  return (
    <View role="group" aria-label={label} style={styles.group}>
      <Text style={fieldStyles.label}>{label}</Text>
      <View style={styles.chips}>
        {choices.map((choice) => (
          <Chip
            key={choice.key}
            label={choice.label}
            active={choice.key === chosen}
            onPress={() => onChoose(choice.key)}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
