import { NotBuilt } from '@/shell/not-built';

export default function Dashboard() {
  return <NotBuilt />;
}
