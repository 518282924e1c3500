import { NotBuilt } from '@/shell/not-built';

export default function RegisterScreen() {
  return <NotBuilt />;
}
