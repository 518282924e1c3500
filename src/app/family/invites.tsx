import { NotBuilt } from '@/shell/not-built';

export default function PendingInvites() {
  return <NotBuilt />;
}
