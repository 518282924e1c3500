import { NotBuilt } from '@/shell/not-built';

export default function FlowSubscriptionDetail() {
  return <NotBuilt />;
}
