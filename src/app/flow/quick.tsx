import { NotBuilt } from '@/shell/not-built';

export default function FlowQuick() {
  return <NotBuilt />;
}
