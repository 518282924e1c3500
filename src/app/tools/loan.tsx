import { NotBuilt } from '@/shell/not-built';

export default function LoanTool() {
  return <NotBuilt />;
}
