import { NotBuilt } from '@/shell/not-built';

export default function DeleteAccount() {
  return <NotBuilt />;
}
