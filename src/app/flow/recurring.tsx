import { NotBuilt } from '@/shell/not-built';

export default function FlowRecurringDetail() {
  return <NotBuilt />;
}
