import { NotBuilt } from '@/shell/not-built';

export default function Security() {
  return <NotBuilt />;
}
