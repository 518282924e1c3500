import { NotBuilt } from '@/shell/not-built';

export default function Waiting() {
  return <NotBuilt />;
}
