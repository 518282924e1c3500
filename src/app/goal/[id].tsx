import { NotBuilt } from '@/shell/not-built';

export default function GoalDetail() {
  return <NotBuilt />;
}
