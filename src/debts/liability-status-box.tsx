import { useApp } from '@/core/app-state';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { StatusBox } from '@/ledger/status-box';
import { setLiabilityClosed } from '@/spending/card-requests';

import { canCloseLiability } from './payments';

/** Takes a debt with the balance owed today. */
export function LiabilityStatusBox({ liability }: { liability: Liability }) {
  const t = useText();
  const { liabilities, canWrite } = useApp();
  const { id, name, category, status, current_balance: live } = liability;
  const closed = status === 'Closed';
  const stored = liabilities.find((debt) => debt.id === id)?.current_balance ?? 0;
  if (!closed && !(canWrite && canCloseLiability(stored, live))) return null;
  const card = category === 'CreditCard';
  return (
    <StatusBox
      of="liabilityDetail"
      name={name}
      closed={closed}
      closeBody={t(card ? 'liabilityDetail.closeBodyCard' : 'liabilityDetail.closeBody')}
      closeQuestion={t(card ? 'liabilityDetail.closeConfirmCard' : 'liabilityDetail.closeConfirmMsg')}
      setClosed={(next) => setLiabilityClosed(id, next)}
    />
  );
}
