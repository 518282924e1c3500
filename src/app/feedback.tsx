import { NotBuilt } from '@/shell/not-built';

export default function Feedback() {
  return <NotBuilt />;
}
