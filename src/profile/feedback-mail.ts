import { BUILD } from '@/core/build';

/** Half an emoji, as an input may cut one, cannot be written into an address. */
const encoded = (text: string) => encodeURIComponent(text.replace(/[\ud800-\udfff]/gu, '\ufffd'));

export function feedbackMailto(address: string, subject: string, body: string): string {
  return `mailto:${address}?subject=${encoded(subject)}&body=${encoded(body)}`;
}

/** What people wrote, signed with the build that they use. */
export function feedbackBody(typed: string, platform: string): string {
  return `${typed.trim()}\n\n—\nHalcyra ${BUILD.version} (${BUILD.commit}) · ${platform}`;
}
