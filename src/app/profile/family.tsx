/*
 * Lets a manager edit the household's name and its monthly income and expense, and shows others
 * the same fields locked. The form starts from the stored values written as input text, can be
 * filled from the averages of logged spending, and sends only what differs when saved. The
 * spending card, the member links and the save button stay hidden until the spending figures have
 * arrived.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { changedFields } from '@/core/changed-fields';
import { useRecordForm } from '@/core/record-form';
import type { Family } from '@/core/records';
import { updateRow } from '@/core/table-writes';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import { RecordGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { ExpenseFlowCard, useSharedFlow } from '@/profile/expense-flow-card';
import type { FamilyFlow } from '@/spending/wealth-requests';
import { Avatar } from '@/ui/avatar';
import { Button } from '@/ui/button';
import { Field, Input } from '@/ui/field';
import { useHeld } from '@/ui/held';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { MoneyInput } from '@/ui/money-input';
import { useRefusal } from '@/ui/refusal';
import { buttonColumn } from '@/ui/responsive';
import { RowIcon, SettingsRow, SettingsSection } from '@/ui/settings';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

/**
 * The form is built only inside the gate's callback, so it can rely on having a household and
 * needs no null checks of its own.
 */
export default function FamilyInfo() {
  const { family } = useApp();
  return (
    <RecordGate title="settings.familyInfo" record={family ?? undefined} missing="errors.noFamily">
      {(household) => (
        <TypedAmounts>
          <HouseholdForm family={household} />
        </TypedAmounts>
      )}
    </RecordGate>
  );
}

/** An emptied amount is taken back; a 0 is one. */
const amountOf = (typed: string) => (typed.trim() === '' ? null : moneyInputToNumber(typed));

function HouseholdForm({ family }: { family: Family }) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const decimals = useMoneyDecimals();
  const { canManage } = useApp();
  const { busy, write } = useWrite();
  const { refuse, refusalOf } = useRefusal<'name'>();
  // The amounts are turned into text here just as they are when averages are taken over, with the
  // same decimals. Saving compares text with text, so an untouched field has to read the same on
  // both sides.
  const stored = {
    name: family.name,
    income: moneyInputFromNumber(family.monthly_income, decimals),
    expense: moneyInputFromNumber(family.monthly_expense, decimals),
  };
  const [form, change] = useRecordForm(stored, 'edited household');
  const held = useHeld(busy);
  // Waiting steers the layout below and is split off; the rest goes to the card unchanged.
  const { waiting, ...shared } = useSharedFlow();

  // Fills the form only; nothing is stored until save is pressed. With an average income of 0 and
  // an average expense of 1200, the expense is replaced and the typed income stays, since
  // spreading false adds no field.
  function take({ avgIncome, avgExpense }: FamilyFlow) {
    // Where people log only their spending, the income says nothing.
    change({
      ...(avgIncome > 0 && { income: moneyInputFromNumber(avgIncome, decimals) }),
      ...(avgExpense > 0 && { expense: moneyInputFromNumber(avgExpense, decimals) }),
    });
    showToast(t('flow.wealthLink.used'));
  }

  function save() {
    const name = form.name.trim();
    // A name of nothing but spaces is empty after trimming and is refused before any write starts.
    if (name === '') return refuse('name', t('familyInfo.noName'));
    // The trimmed name stands in for the typed one, so 'Home ' over a stored 'Home' is no change.
    const typed = changedFields(stored, { ...form, name });
    // Undefined marks a field that did not change. The test must not be for truthiness: an emptied
    // amount is '' and still has to be sent, as null. So clearing the income writes null, typing 0
    // writes 0, and leaving it alone keeps the column out of the update.
    return write(
      () =>
        updateRow('families', family.id, {
          ...(typed.name !== undefined && { name }),
          ...(typed.income !== undefined && { monthly_income: amountOf(typed.income) }),
          ...(typed.expense !== undefined && { monthly_expense: amountOf(typed.expense) }),
        }),
      { done: t('common.saved'), then: leave },
    );
  }

  // The pointerEvents prop comes after the spread so that it wins: without the right to manage,
  // touches are blocked at all times, otherwise only as held says. It does not stop a keyboard
  // from reaching an input, which is why each field is locked by its own prop as well.
  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      <View {...held} pointerEvents={canManage ? held.pointerEvents : 'none'} style={styles.fields}>
        <Field label={t('familyInfo.nameLabel')} refusal={refusalOf('name')}>
          <Input
            value={form.name}
            onChangeText={(name) => change({ name })}
            placeholder={t('familyInfo.namePh')}
            editable={canManage}
            autoCapitalize="words"
          />
        </Field>
        <Head />
        <Field label={t('familyInfo.monthlyExpenseLabel')} hint={t('familyInfo.monthlyExpenseHint')}>
          <MoneyInput
            value={form.expense}
            onChangeText={(expense) => change({ expense })}
            placeholder="0"
            readOnly={!canManage}
          />
        </Field>
        <Field label={t('familyInfo.monthlyIncomeLabel')} hint={t('familyInfo.monthlyIncomeHint')}>
          <MoneyInput
            value={form.income}
            onChangeText={(income) => change({ income })}
            placeholder="0"
            readOnly={!canManage}
          />
        </Field>
      </View>
      {waiting ? ( // The card would push away what somebody is about to press.
        <SkeletonScreen parts={['list']} count={2} />
      ) : (
        <>
          <ExpenseFlowCard {...shared} onUse={canManage ? take : undefined} />
          <People />
          {canManage ? (
            <Button
              style={buttonColumn}
              title={t(busy ? 'common.saving' : 'assetForm.saveEdits')}
              disabled={busy}
              onPress={save}
            />
          ) : (
            <Text style={[text.muted, styles.centred]}>{t('roles.needManager')}</Text>
          )}
        </>
      )}
    </KeyboardScrollView>
  );
}

/** Who owns the household. */
function Head() {
  const t = useText();
  const { members, me } = useApp();
  // An owner record that is not tied to a user is passed over. If none is left, the avatar falls
  // back to '?' and the name to a dash.
  const owner = members.find(({ family_role, user_id }) => family_role === 'owner' && user_id !== null);
  // The check for an owner comes before the ids are compared. With neither an owner nor an own
  // record, both ids would be undefined and equal, and the viewer would be told that they are the
  // head.
  return (
    <View style={styles.head}>
      <Avatar size={40} name={owner?.name ?? '?'} uri={owner?.avatar_url} />
      <View style={styles.texts}>
        <Text style={text.title}>{owner?.name ?? '—'}</Text>
        <Text style={text.fine}>
          {t(owner && owner.id === me?.id ? 'familyInfo.headHint' : 'familyInfo.headOther')}
        </Text>
      </View>
    </View>
  );
}

/**
 * The link to the members is there for everybody, while handing over ownership is offered to the
 * owner alone, a narrower right than the one that unlocks the form.
 */
function People() {
  const t = useText();
  const router = useRouter();
  const { members, isOwner } = useApp();
  return (
    <SettingsSection title={t('familyInfo.membersLabel')}>
      <SettingsRow
        left={<RowIcon name="UsersThree" />}
        title={t('familyInfo.manageMembers')}
        sub={t('familyInfo.membersCount', { count: members.length })}
        onPress={() => router.push('/members')}
      />
      {isOwner && (
        <SettingsRow
          left={<RowIcon name="UserSwitch" />}
          title={t('familyInfo.transferOwner')}
          sub={t('familyInfo.transferOwnerSub')}
          onPress={() => router.push('/family/transfer-owner')}
        />
      )}
    </SettingsSection>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  fields: { gap: spacing.lg },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  centred: { textAlign: 'center' },
});
