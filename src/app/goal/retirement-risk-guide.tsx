import { NotBuilt } from '@/shell/not-built';

export default function RetirementRiskGuide() {
  return <NotBuilt />;
}
