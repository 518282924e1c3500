import { NotBuilt } from '@/shell/not-built';

export default function Privacy() {
  return <NotBuilt />;
}
