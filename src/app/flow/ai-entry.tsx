import { NotBuilt } from '@/shell/not-built';

export default function FlowAiEntry() {
  return <NotBuilt />;
}
