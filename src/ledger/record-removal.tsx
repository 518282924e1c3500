import { useState } from 'react';

import { useDateFormat } from '@/core/date-pattern';
import type { Outcome } from '@/core/outcome';
import { resetTo } from '@/core/routes';
import { type TextKey, useText } from '@/i18n/text';
import { type ConfirmOptions, useConfirm } from '@/ui/confirm';
import { useFailedWrite } from '@/ui/failed-write';
import { SYSTEM } from '@/ui/illustrations';
import { TextLink } from '@/ui/text-link';
import { useWrite } from '@/ui/write';

import { useLedgerLock } from './ledger-lock';

type RecordRemovalProps = {
  label: string;
  /** The first day on which the books closed up to a date need the record; null when they do not. */
  firstNeeded: (lastClosed: string) => Promise<Outcome<string | null>>;
  /** Said where they do; the message takes that date. */
  needed: { title: TextKey; message: TextKey };
  /** Tells what goes with the record. */
  question: () => ConfirmOptions | Promise<ConfirmOptions>;
  onDelete: () => Promise<Outcome>;
};

/** Deletes an asset or a debt after a question, unless closed books need it. */
export function RecordRemoval({ label, firstNeeded, needed, question, onDelete }: RecordRemovalProps) {
  const t = useText();
  const confirm = useConfirm();
  const formatDate = useDateFormat();
  const failedWrite = useFailedWrite();
  const { lastClosed, deletionWayOut } = useLedgerLock();
  const { busy, write } = useWrite();
  const [checking, setChecking] = useState(false);

  async function remove() {
    setChecking(true);
    const [closed, asked] = await Promise.all([
      lastClosed === null ? null : firstNeeded(lastClosed),
      question(),
    ]);
    setChecking(false);
    if (closed?.error) return failedWrite(closed.error);
    if (closed?.data)
      return confirm({
        title: t(needed.title),
        message: [t(needed.message, { date: formatDate(lastClosed) }), ...deletionWayOut(closed.data)].join(
          '\n\n',
        ),
        image: SYSTEM.warning,
        confirmLabel: t('common.gotIt'),
        dismissOnly: true,
      });
    const agreed = await confirm({
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      danger: true,
      ...asked,
    });
    // All that lies below this screen shows the record too, and would say that it is gone.
    if (agreed) await write(onDelete, { then: () => resetTo('/(tabs)/holdings'), atOnce: true });
  }

  return <TextLink danger title={label} disabled={checking || busy} onPress={() => void remove()} />;
}
