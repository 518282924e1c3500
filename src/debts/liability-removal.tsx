import { useState } from 'react';

import { useDateFormat } from '@/core/date-pattern';
import type { Liability } from '@/core/records';
import { resetTo } from '@/core/routes';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { useConfirm } from '@/ui/confirm';
import { useFailedWrite } from '@/ui/failed-write';
import { SYSTEM } from '@/ui/illustrations';
import { TextLink } from '@/ui/text-link';
import { useWrite } from '@/ui/write';

import { deleteLiability, firstClosedDebtDay } from './debt-requests';

/** Deletes a debt, unless closed books need it, after telling what goes with it. */
export function LiabilityRemoval({ liability }: { liability: Liability }) {
  const t = useText();
  const confirm = useConfirm();
  const formatDate = useDateFormat();
  const failedWrite = useFailedWrite();
  const { lastClosed, deletionWayOut } = useLedgerLock();
  const { busy, write } = useWrite();
  const [checking, setChecking] = useState(false);

  async function remove() {
    setChecking(true);
    const closed = lastClosed === null ? null : await firstClosedDebtDay(liability.id, lastClosed);
    setChecking(false);
    if (closed?.error) return failedWrite(closed.error);
    if (closed?.data)
      return confirm({
        title: t('liabilityForm.deleteBlockedTitle'),
        message: [
          t('liabilityForm.deleteBlockedMsg', { date: formatDate(lastClosed) }),
          ...deletionWayOut(closed.data),
        ].join('\n\n'),
        image: SYSTEM.warning,
        confirmLabel: t('common.gotIt'),
        dismissOnly: true,
      });
    const agreed = await confirm({
      title: t('liabilityForm.deleteTitle'),
      message: t('liabilityForm.deleteMsg', { name: liability.name }),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      danger: true,
    });
    // The screens below show the debt too, and would say that it is gone.
    if (agreed)
      await write(() => deleteLiability(liability), {
        then: () => resetTo('/(tabs)/holdings'),
        atOnce: true,
      });
  }

  return (
    <TextLink
      danger
      title={t('liabilityForm.deleteDebt')}
      disabled={checking || busy}
      onPress={() => void remove()}
    />
  );
}
