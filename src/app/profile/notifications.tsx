import { NotBuilt } from '@/shell/not-built';

export default function Notifications() {
  return <NotBuilt />;
}
