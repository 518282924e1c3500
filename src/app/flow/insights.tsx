import { NotBuilt } from '@/shell/not-built';

export default function FlowInsightsReport() {
  return <NotBuilt />;
}
