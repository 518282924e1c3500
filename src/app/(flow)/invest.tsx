import { NotBuilt } from '@/shell/not-built';

export default function FlowInsightsScreen() {
  return <NotBuilt />;
}
