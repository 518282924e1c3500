import { NotBuilt } from '@/shell/not-built';

export default function CashflowScreen() {
  return <NotBuilt />;
}
