import { NotBuilt } from '@/shell/not-built';

export default function TxnDetail() {
  return <NotBuilt />;
}
