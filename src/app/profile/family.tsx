import { NotBuilt } from '@/shell/not-built';

export default function FamilyInfo() {
  return <NotBuilt />;
}
