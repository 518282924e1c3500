import { NotBuilt } from '@/shell/not-built';

export default function RevalueAsset() {
  return <NotBuilt />;
}
