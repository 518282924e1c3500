import { NotBuilt } from '@/shell/not-built';

export default function DebtPaymentDetail() {
  return <NotBuilt />;
}
