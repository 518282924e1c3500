import { NotBuilt } from '@/shell/not-built';

export default function CurrencyScreen() {
  return <NotBuilt />;
}
