import { NotBuilt } from '@/shell/not-built';

export default function ActivityLogScreen() {
  return <NotBuilt />;
}
