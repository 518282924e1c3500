import { NotBuilt } from '@/shell/not-built';

export default function RetirementGuide() {
  return <NotBuilt />;
}
