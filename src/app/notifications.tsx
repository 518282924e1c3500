import { NotBuilt } from '@/shell/not-built';

export default function NotificationsInbox() {
  return <NotBuilt />;
}
