import { NotBuilt } from '@/shell/not-built';

export default function ChangePassword() {
  return <NotBuilt />;
}
