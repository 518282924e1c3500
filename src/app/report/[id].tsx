import { NotBuilt } from '@/shell/not-built';

export default function ReportDetail() {
  return <NotBuilt />;
}
