import { NotBuilt } from '@/shell/not-built';

export default function FlowOverviewScreen() {
  return <NotBuilt />;
}
