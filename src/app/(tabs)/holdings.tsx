import { NotBuilt } from '@/shell/not-built';

export default function Holdings() {
  return <NotBuilt />;
}
