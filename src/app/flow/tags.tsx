import { NotBuilt } from '@/shell/not-built';

export default function FlowTagsScreen() {
  return <NotBuilt />;
}
