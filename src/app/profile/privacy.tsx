export { PrivacyCommitments as default } from '@/profile/legal/privacy-commitments';
