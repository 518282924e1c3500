import { NotBuilt } from '@/shell/not-built';

export default function HealthScreen() {
  return <NotBuilt />;
}
