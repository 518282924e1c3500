import { NotBuilt } from '@/shell/not-built';

export default function PersonalInfo() {
  return <NotBuilt />;
}
