import { LegalDocument } from '@/profile/legal/legal-document';

export default function PrivacyPolicy() {
  return <LegalDocument docKey="privacy" />;
}
