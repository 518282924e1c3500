import { NotBuilt } from '@/shell/not-built';

export default function FlowCategoriesScreen() {
  return <NotBuilt />;
}
