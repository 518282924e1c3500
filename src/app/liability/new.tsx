import { NotBuilt } from '@/shell/not-built';

export default function NewLiability() {
  return <NotBuilt />;
}
