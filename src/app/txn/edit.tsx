import { NotBuilt } from '@/shell/not-built';

export default function TxnEdit() {
  return <NotBuilt />;
}
