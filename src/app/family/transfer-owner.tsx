import { NotBuilt } from '@/shell/not-built';

export default function TransferOwner() {
  return <NotBuilt />;
}
