import { NotBuilt } from '@/shell/not-built';

export default function PrivacyPolicy() {
  return <NotBuilt />;
}
