import { NotBuilt } from '@/shell/not-built';

export default function Profile() {
  return <NotBuilt />;
}
