import { NotBuilt } from '@/shell/not-built';

export default function Terms() {
  return <NotBuilt />;
}
