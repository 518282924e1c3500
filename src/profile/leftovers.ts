import { clearUnansweredEntries, onDeparture } from '@/core/departure';
import { deviceKeys } from '@/core/storage';

/**
 * Notices planned and files shared before the last start have to go with their person too, though what made them may not have
 * been opened since. It is called, as a build leaves out a module that nothing is taken from.
 */
export function clearLeftoversAtDeparture() {
  onDeparture(async () => {
    const { resetNotifications } = await import('@/reminders/reminders');
    await resetNotifications();
  });

  onDeparture(async () => {
    const { removeSharedFiles } = await import('@/core/share-csv');
    removeSharedFiles();
  });

  onDeparture(deviceKeys.receiptTrip.remove);
  onDeparture(clearUnansweredEntries);
  onDeparture(deviceKeys.leftForm.remove);

  onDeparture(async () => {
    const { removePhotoCopies } = await import('@/core/photo-drawing');
    removePhotoCopies();
  });
}
