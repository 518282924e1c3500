/*
 * Offers the actions for one subscription: entering a payment, editing, cancelling or resuming,
 * and deleting. Entering and editing are handed to the caller, while the other two send their
 * request through the same `write`, whose `busy` disables the other buttons as well. Both refresh
 * the reminders once their write has succeeded. Deletion asks first and brackets the write with
 * `onDeleting`, so the caller knows when the record is about to go.
 */
import { useRef } from 'react';

import { useText } from '@/i18n/text';
import { refreshFlowReminders } from '@/reminders/flow-reminders';
import { cancelSubscription, deleteSubscription } from '@/spending/planning-requests';
import type { Subscription } from '@/spending/records';
import { activeOn } from '@/spending/subscription-schedule';
import { useConfirm } from '@/ui/confirm';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { colors } from '@/ui/theme';
import { useWrite } from '@/ui/write';

type SubscriptionActionsProps = {
  subscription: Subscription;
  today: string;
  /** None for as long as no payment can be entered. */
  onLog: (() => void) | undefined;
  onEdit: () => void;
  /** Reads the subscription anew. */
  onChanged: () => Promise<void>;
  /** Around the deletion: the screen keeps its picture until it has closed. */
  onDeleting: (deleting: boolean) => void;
  onDeleted: () => void;
};

/** "Resume" takes the place of "Cancel plan", where the second half of a double tap must not undo the first. */
const DOUBLE_TAP = 500;

/** What can be done with one subscription. */
export function SubscriptionActions({
  subscription,
  today,
  onLog,
  onEdit,
  onChanged,
  onDeleting,
  onDeleted,
}: SubscriptionActionsProps) {
  const t = useText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { id, name, cancelled_on: end } = subscription;

  // Zero lies far outside the double-tap window, so the first press after mounting goes through. A
  // ref is enough, because nothing drawn depends on it.
  const changedAt = useRef(0);
  const cancelled = end !== null;

  async function cancelOrResume() {
    // Counted from the end of the saved change: a tap 300 ms later is dropped, one 500 ms later
    // counts.
    if (Date.now() - changedAt.current < DOUBLE_TAP) return;
    const saved = await write(() => cancelSubscription(id, !cancelled), {
      done: t(cancelled ? 'flow.subs.resumedToast' : 'flow.subs.cancelledToast'),
      refresh: onChanged,
    });
    // A failed write leaves `changedAt` alone, so another try is not held back.
    if (!saved) return;
    changedAt.current = Date.now();
    refreshFlowReminders();
  }

  async function remove() {
    const agreed = await confirm({
      title: t('flow.subs.deleteTitle'),
      message: t('flow.subs.deleteMsg', { name }),
      confirmLabel: t('flow.edit.delete'),
      image: SYSTEM.warning,
      danger: true,
    });
    if (!agreed) return;
    onDeleting(true);
    const deleted = await write(() => deleteSubscription(id), {
      done: t('flow.subs.deleted'),
      then: onDeleted,
      // The record no longer exists at this point, so it must not be read anew.
      refresh: async () => {},
    });
    // After a success the flag stays raised while the screen closes; only a failure lowers it,
    // since the screen then remains in use.
    if (deleted) refreshFlowReminders();
    else onDeleting(false);
  }

  const icon = { size: 24, color: colors.forest };
  return (
    <RoundActions>
      {activeOn(subscription, today) && (
        <RoundAction
          icon={<Icon name="Receipt" {...icon} />}
          label={t('flow.subs.record')}
          disabled={!onLog}
          onPress={() => onLog?.()}
        />
      )}
      <RoundAction
        icon={<Icon name="PencilSimple" {...icon} />}
        label={t('flow.subs.editBtn')}
        disabled={busy}
        onPress={onEdit}
      />
      <RoundAction
        icon={<Icon name={cancelled ? 'ArrowCounterClockwise' : 'Pause'} {...icon} />}
        label={t(cancelled ? 'flow.subs.resume' : 'flow.subs.cancel')}
        disabled={busy}
        onPress={() => void cancelOrResume()}
      />
      <RoundAction
        danger
        icon={<Icon name="X" size={24} color={colors.white} />}
        label={t('flow.subs.deleteBtn')}
        disabled={busy}
        onPress={() => void remove()}
      />
    </RoundActions>
  );
}
