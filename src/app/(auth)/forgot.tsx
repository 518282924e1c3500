import { NotBuilt } from '@/shell/not-built';

export default function ForgotPassword() {
  return <NotBuilt />;
}
