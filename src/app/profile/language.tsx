import { NotBuilt } from '@/shell/not-built';

export default function LanguageScreen() {
  return <NotBuilt />;
}
