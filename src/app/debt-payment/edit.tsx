import { NotBuilt } from '@/shell/not-built';

export default function DebtPaymentEdit() {
  return <NotBuilt />;
}
