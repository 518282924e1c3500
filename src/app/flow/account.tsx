import { NotBuilt } from '@/shell/not-built';

export default function FlowAccountScreen() {
  return <NotBuilt />;
}
