import { NotBuilt } from '@/shell/not-built';

export default function RentVsBuyTool() {
  return <NotBuilt />;
}
