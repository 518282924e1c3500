import { NotBuilt } from '@/shell/not-built';

export default function FlowBreakdownScreen() {
  return <NotBuilt />;
}
