import { NotBuilt } from '@/shell/not-built';

export default function NewAsset() {
  return <NotBuilt />;
}
