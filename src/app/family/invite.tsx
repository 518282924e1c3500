import { NotBuilt } from '@/shell/not-built';

export default function InviteMember() {
  return <NotBuilt />;
}
