import { NotBuilt } from '@/shell/not-built';

export default function RentVsBuyGuide() {
  return <NotBuilt />;
}
