import { NotBuilt } from '@/shell/not-built';

export default function EditGoal() {
  return <NotBuilt />;
}
