import { NotBuilt } from '@/shell/not-built';

export default function Ranks() {
  return <NotBuilt />;
}
