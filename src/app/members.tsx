import { NotBuilt } from '@/shell/not-built';

export default function Members() {
  return <NotBuilt />;
}
