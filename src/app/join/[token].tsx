import { NotBuilt } from '@/shell/not-built';

export default function JoinFamily() {
  return <NotBuilt />;
}
