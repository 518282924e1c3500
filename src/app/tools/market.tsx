import { NotBuilt } from '@/shell/not-built';

export default function MarketTool() {
  return <NotBuilt />;
}
