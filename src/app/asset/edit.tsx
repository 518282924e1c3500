import { NotBuilt } from '@/shell/not-built';

export default function AssetEdit() {
  return <NotBuilt />;
}
