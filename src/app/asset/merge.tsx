import { NotBuilt } from '@/shell/not-built';

export default function MergeAssets() {
  return <NotBuilt />;
}
