import { NotBuilt } from '@/shell/not-built';

export default function AssetAiBulk() {
  return <NotBuilt />;
}
