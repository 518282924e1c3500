import { NotBuilt } from '@/shell/not-built';

export default function ConsentSettings() {
  return <NotBuilt />;
}
