import { NotBuilt } from '@/shell/not-built';

export default function AllocateGoal() {
  return <NotBuilt />;
}
