import { NotBuilt } from '@/shell/not-built';

export default function FlowWalletsScreen() {
  return <NotBuilt />;
}
