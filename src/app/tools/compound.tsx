import { NotBuilt } from '@/shell/not-built';

export default function CompoundTool() {
  return <NotBuilt />;
}
