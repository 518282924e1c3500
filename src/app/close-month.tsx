import { NotBuilt } from '@/shell/not-built';

export default function CloseMonth() {
  return <NotBuilt />;
}
