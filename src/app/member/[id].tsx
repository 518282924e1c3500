import { NotBuilt } from '@/shell/not-built';

export default function MemberEdit() {
  return <NotBuilt />;
}
