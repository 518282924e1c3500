import { NotBuilt } from '@/shell/not-built';

export default function DebtReport() {
  return <NotBuilt />;
}
