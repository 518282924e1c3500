import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { RecordRemoval } from '@/ledger/record-removal';

import { deleteLiability, firstClosedDebtDay } from './debt-requests';

export function LiabilityRemoval({ liability }: { liability: Liability }) {
  const t = useText();
  const { id, name } = liability;
  return (
    <RecordRemoval
      label={t('liabilityForm.deleteDebt')}
      firstNeeded={(lastClosed) => firstClosedDebtDay(id, lastClosed)}
      needed={{ title: 'liabilityForm.deleteBlockedTitle', message: 'liabilityForm.deleteBlockedMsg' }}
      question={() => ({
        title: t('liabilityForm.deleteTitle'),
        message: t('liabilityForm.deleteMsg', { name }),
      })}
      onDelete={() => deleteLiability(liability)}
    />
  );
}
