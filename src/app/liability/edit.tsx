import { NotBuilt } from '@/shell/not-built';

export default function LiabilityEdit() {
  return <NotBuilt />;
}
