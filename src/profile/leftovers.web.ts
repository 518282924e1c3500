import { onDeparture } from '@/core/departure';
import { deviceKeys } from '@/core/storage';
import { clearInbox } from '@/reminders/inbox';

/** A browser plans no notices and keeps no files, and may have no connection to load anything. */
export function clearLeftoversAtDeparture() {
  onDeparture(clearInbox);
  onDeparture(deviceKeys.unansweredEntries.remove);
}
