import { NotBuilt } from '@/shell/not-built';

export default function DebtPayoffGuide() {
  return <NotBuilt />;
}
