import { NotBuilt } from '@/shell/not-built';

export default function FlowBudgetScreen() {
  return <NotBuilt />;
}
