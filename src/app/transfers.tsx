import { NotBuilt } from '@/shell/not-built';

export default function Transfers() {
  return <NotBuilt />;
}
