import { NotBuilt } from '@/shell/not-built';

export default function Index() {
  return <NotBuilt />;
}
