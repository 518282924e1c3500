import { NotBuilt } from '@/shell/not-built';

export default function FlowGuide() {
  return <NotBuilt />;
}
