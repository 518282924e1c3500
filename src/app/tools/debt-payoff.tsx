import { NotBuilt } from '@/shell/not-built';

export default function DebtPayoffTool() {
  return <NotBuilt />;
}
