import { NotBuilt } from '@/shell/not-built';

export default function ExportData() {
  return <NotBuilt />;
}
