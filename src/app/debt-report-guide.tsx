import { NotBuilt } from '@/shell/not-built';

export default function DebtReportGuide() {
  return <NotBuilt />;
}
