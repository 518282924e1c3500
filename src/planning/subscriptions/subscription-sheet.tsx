import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { today } from '@/core/today';
import { AmountPanel, AmountRow } from '@/entry/amount-panel';
import { useText } from '@/i18n/text';
import { refreshFlowReminders } from '@/profile/flow-reminders';
import { colorForName, type Look } from '@/spending/looks';
import { saveSubscription } from '@/spending/planning-requests';
import type { Subscription } from '@/spending/records';
import { SUB_CYCLES } from '@/spending/subscription-schedule';
import { HfLookRow } from '@/spending-ui/looks/look-choices';
import { HfLookPicker } from '@/spending-ui/looks/look-picker';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { DateField } from '@/ui/date-field';
import { Field, fieldStyles, Input } from '@/ui/field';
import { Sheet } from '@/ui/sheet';
import { spacing } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import {
  canSaveSubscription,
  SHARE_KINDS,
  SHARED_WITH_MAX,
  SUB_NAME_MAX,
  SUB_NOTE_MAX,
  type SubscriptionForm,
  subscriptionFormOf,
  subscriptionInputOf,
} from './subscription-form';
import { useSubscriptionLook } from './use-subscription-look';

type SubscriptionSheetProps = {
  visible: boolean;
  /** The one to edit, as it is stored; null for a new one. */
  subscription: Subscription | null;
  onClose: () => void;
  /** Reads the subscriptions anew. */
  onSaved: () => Promise<void>;
};

/** Enters a subscription or changes it. */
export function SubscriptionSheet({ visible, ...props }: SubscriptionSheetProps) {
  return visible ? <OpenSheet key={props.subscription?.id} {...props} /> : null;
}

type Page = 'form' | 'look' | 'amount';

function OpenSheet({ subscription, onClose, onSaved }: Omit<SubscriptionSheetProps, 'visible'>) {
  const t = useText();
  const { baseCurrency } = useApp();
  const decimals = useMoneyDecimals();
  const lookOf = useSubscriptionLook();
  const { busy, write } = useWrite();
  const [opened] = useState(() => subscriptionFormOf(subscription, today()));
  const [form, setForm] = useState(opened);
  const [page, setPage] = useState<Page>('form');
  // New ones come in different colours.
  const [ownLook] = useState<Look>(() =>
    subscription ? lookOf(subscription) : { glyph: 'receipt', color: colorForName(String(Date.now())) },
  );
  const change = (part: Partial<SubscriptionForm>) => setForm((latest) => ({ ...latest, ...part }));
  const toForm = () => setPage('form');
  const look = form.look ?? ownLook;

  async function save() {
    const input = subscriptionInputOf({
      form,
      opened,
      stored: subscription,
      color: ownLook.color,
      today: today(),
    });
    const saved = await write(() => saveSubscription(input), {
      done: t('flow.subs.saved'),
      then: onClose,
      refresh: onSaved,
    });
    if (saved) refreshFlowReminders();
  }

  const titles = { look: t('flow.subs.logo'), amount: t('flow.subs.amount') };
  const buttons = {
    form: (
      <Button
        title={t(busy ? 'common.saving' : 'flow.add.save')}
        disabled={busy || !canSaveSubscription(form)}
        onPress={() => void save()}
      />
    ),
    look: <Button title={t('common.done')} onPress={toForm} />,
    amount: undefined,
  };
  return (
    <Sheet
      visible
      onClose={onClose}
      title={t(subscription ? 'flow.subs.edit' : 'flow.subs.add')}
      maxHeightRatio={0.95}
      sub={page === 'form' ? undefined : { title: titles[page], onClose: toForm }}
      below={buttons[page]}
    >
      {page === 'form' && (
        <Fields
          form={form}
          look={look}
          repriced={subscription !== null && form.amount > 0 && form.amount !== opened.amount}
          onChange={change}
          onOpen={setPage}
        />
      )}
      {page === 'look' && (
        <HfLookPicker
          value={look}
          onChange={(picked) => change({ look: picked })}
          arts={['logo']}
          logoQuery={form.name.trim()}
        />
      )}
      {page === 'amount' && (
        <AmountPanel
          initial={form.amount}
          currency={baseCurrency}
          decimals={decimals}
          onDone={(amount) => {
            change({ amount });
            toForm();
          }}
        />
      )}
    </Sheet>
  );
}

type FieldsProps = {
  form: SubscriptionForm;
  look: Look;
  /** An amount that is another than the one stored holds from a date on. */
  repriced: boolean;
  onChange: (part: Partial<SubscriptionForm>) => void;
  onOpen: (page: Page) => void;
};

function Fields({ form, look, repriced, onChange, onOpen }: FieldsProps) {
  const t = useText();
  const { baseCurrency } = useApp();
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
        <Field label={t('flow.subs.priceFrom')} hint={t('flow.subs.priceFromHint')}>
          <DateField value={form.priceFrom} onChange={(priceFrom) => onChange({ priceFrom })} />
        </Field>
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
