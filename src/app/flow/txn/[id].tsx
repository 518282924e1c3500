import { NotBuilt } from '@/shell/not-built';

export default function FlowTxnDetail() {
  return <NotBuilt />;
}
