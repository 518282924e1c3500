import { NotBuilt } from '@/shell/not-built';

export default function EarlyPayoffGuide() {
  return <NotBuilt />;
}
