import { NotBuilt } from '@/shell/not-built';

export default function ConsentGate() {
  return <NotBuilt />;
}
