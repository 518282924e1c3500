import { NotBuilt } from '@/shell/not-built';

export default function HealthGuide() {
  return <NotBuilt />;
}
