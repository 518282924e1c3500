import { NotBuilt } from '@/shell/not-built';

export default function FlowTransactionsScreen() {
  return <NotBuilt />;
}
