import { NotBuilt } from '@/shell/not-built';

export default function MarketHistory() {
  return <NotBuilt />;
}
