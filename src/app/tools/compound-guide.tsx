import { NotBuilt } from '@/shell/not-built';

export default function CompoundGuide() {
  return <NotBuilt />;
}
