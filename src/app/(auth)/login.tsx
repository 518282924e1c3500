import { NotBuilt } from '@/shell/not-built';

export default function LoginScreen() {
  return <NotBuilt />;
}
