import { MonthCloseWatcher } from '@/assets/month-close-watcher';

/** What watches the household's data; its code is loaded once the first screen stands. */
export default function LateWatchers() {
  return <MonthCloseWatcher />;
}
