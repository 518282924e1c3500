import { LegalDocument } from '@/profile/legal/legal-document';

export default function Terms() {
  return <LegalDocument docKey="terms" />;
}
