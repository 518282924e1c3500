import { NotBuilt } from '@/shell/not-built';

export default function Reports() {
  return <NotBuilt />;
}
