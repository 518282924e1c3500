import { NotBuilt } from '@/shell/not-built';

export default function GoalsScreen() {
  return <NotBuilt />;
}
