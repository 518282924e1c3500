import { NotBuilt } from '@/shell/not-built';

export default function LoanGuide() {
  return <NotBuilt />;
}
