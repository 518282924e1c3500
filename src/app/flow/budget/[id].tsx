import { NotBuilt } from '@/shell/not-built';

export default function FlowBudgetDetail() {
  return <NotBuilt />;
}
