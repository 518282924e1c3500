import { NotBuilt } from '@/shell/not-built';

export default function AssetDetail() {
  return <NotBuilt />;
}
