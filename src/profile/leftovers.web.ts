import { clearUnansweredEntries, onDeparture } from '@/core/departure';
import { clearInbox } from '@/reminders/inbox';

/** A browser plans no notices and keeps no files, and may have no connection to load anything. */
export function clearLeftoversAtDeparture() {
  onDeparture(clearInbox);
  onDeparture(clearUnansweredEntries);
}
