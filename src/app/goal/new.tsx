import { NotBuilt } from '@/shell/not-built';

export default function NewGoal() {
  return <NotBuilt />;
}
