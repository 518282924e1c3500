import { NotBuilt } from '@/shell/not-built';

export default function BiometricSettings() {
  return <NotBuilt />;
}
