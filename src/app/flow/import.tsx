import { NotBuilt } from '@/shell/not-built';

export default function FlowImport() {
  return <NotBuilt />;
}
