import { NotBuilt } from '@/shell/not-built';

export default function LiabilityDetail() {
  return <NotBuilt />;
}
