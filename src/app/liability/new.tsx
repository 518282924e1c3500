import { useApp } from '@/core/app-state';
import { useKeptState } from '@/core/kept-form';
import type { Family } from '@/core/records';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { createWholeLiability } from '@/debts/debt-requests';
import { LiabilityFields, type RefusedField } from '@/debts/liability-fields';
import { detailsOf, newLiabilityForm } from '@/debts/liability-form';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useNewForm } from '@/ledger/new-form';
import { avatarUrlOf, photoIn } from '@/ui/image-choice';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ModalPage, SaveButtons } from '@/ui/modal-page';
import { useRefusal } from '@/ui/refusal';
import { useWrite } from '@/ui/write';

export default function NewLiability() {
  const { family } = useApp();
  return (
    <RightGate modal title="liabilityForm.newTitle" need="write">
      {family && (
        <TypedAmounts>
          <NewLiabilityForm family={family} />
        </TypedAmounts>
      )}
    </RightGate>
  );
}

const PROBLEMS = {
  photo: 'members.avatarSaveErr',
  cardWallet: 'liabilityForm.cardWalletFailed',
} as const;

function NewLiabilityForm({ family }: { family: Family }) {
  const t = useText();
  const { me } = useApp();
  const leave = useLeaveScreen();
  const { refuse, refusalOf } = useRefusal<RefusedField>();
  const { busy, write } = useWrite();
  const [form, setForm] = useNewForm(newLiabilityForm, 'new debt');
  const [cardWallet, setCardWallet] = useKeptState('new card wallet', () => true);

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
    return write(
      () =>
        createWholeLiability(debt, {
          photo: photoIn(form.image),
          walletOf: card && cardWallet ? me : null,
        }),
      {
        done: (missing) => (missing ? { problem: t(PROBLEMS[missing]) } : t('common.created')),
        then: leave,
        failure: 'liabilityForm.createErr',
      },
    );
  }

  return (
    <ModalPage title={t('liabilityForm.newTitle')} onClose={leave}>
      <LiabilityFields
        form={form}
        onChange={(changes) => setForm({ ...form, ...changes })}
        refusalOf={refusalOf}
        cardWallet={{ on: cardWallet, onChange: setCardWallet }}
      />
      <SaveButtons title={t('liabilityForm.saveNew')} busy={busy} onSave={save} onCancel={leave} />
    </ModalPage>
  );
}
