import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Family } from '@/core/records';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { createWholeLiability } from '@/debts/debt-requests';
import { LiabilityFields, type RefusedField } from '@/debts/liability-fields';
import { detailsOf, newLiabilityForm, photoIn } from '@/debts/liability-form';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Button, ModalHeader } from '@/ui';
import { avatarUrlOf } from '@/ui/image-choice';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useRefusal } from '@/ui/refusal';
import { buttonGap, spacing } from '@/ui/theme';
import { ToastHost } from '@/ui/toast';
import { useWrite } from '@/ui/write';

export default function NewLiability() {
  const { family } = useApp();
  return (
    <RightGate modal title="liabilityForm.newTitle" need="write">
      {/* Amounts typed in a former currency would be saved as this one's. */}
      {family && <NewLiabilityForm key={family.base_currency} family={family} />}
    </RightGate>
  );
}

const PROBLEMS = {
  photo: 'members.avatarSaveErr',
  cardWallet: 'liabilityForm.cardWalletFailed',
} as const;

function NewLiabilityForm({ family }: { family: Family }) {
  const t = useText();
  const leave = useLeaveScreen();
  const { refuse, refusalOf } = useRefusal<RefusedField>();
  const { busy, write } = useWrite();
  const [form, setForm] = useState(newLiabilityForm);
  const [cardWallet, setCardWallet] = useState(true);

  function save() {
    const details = detailsOf(form);
    const balance = moneyInputToNumber(form.balance);
    const card = form.category === 'CreditCard';
    if (details.name === '') return refuse('name', t('liabilityForm.noNameTitle'));
    if (balance === 0 && !card) return refuse('balance', t('liabilityForm.invalidBalance'));
    const debt = {
      ...details,
      family_id: family.id,
      current_balance: balance,
      avatar_url: avatarUrlOf(form.image) ?? null,
    };
    return write(() => createWholeLiability(debt, { photo: photoIn(form), cardWallet: card && cardWallet }), {
      done: (missing) => (missing ? { problem: t(PROBLEMS[missing]) } : t('common.created')),
      then: leave,
      failure: 'liabilityForm.createErr',
    });
  }

  return (
    <View style={styles.screen}>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <ModalHeader title={t('liabilityForm.newTitle')} onClose={leave} />
        <LiabilityFields
          form={form}
          onChange={(changes) => setForm({ ...form, ...changes })}
          refusalOf={refusalOf}
          cardWallet={{ on: cardWallet, onChange: setCardWallet }}
        />
        <View style={styles.buttons}>
          <Button
            title={t(busy ? 'common.saving' : 'liabilityForm.saveNew')}
            disabled={busy}
            onPress={save}
          />
          <Button variant="ghost" title={t('common.cancel')} onPress={leave} />
        </View>
      </KeyboardScrollView>
      <ToastHost />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  buttons: { gap: buttonGap },
});
