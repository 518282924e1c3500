import { NotBuilt } from '@/shell/not-built';

export default function EarlyPayoffTool() {
  return <NotBuilt />;
}
