import { NotBuilt } from '@/shell/not-built';

export default function CategoryDetail() {
  return <NotBuilt />;
}
