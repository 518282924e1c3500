import { IOS_APP_ID, IOS_STORE_ADDRESS } from '@/core/settings';

/** Where people rate the app; null where no store lists it. */
export function storeUrlFor(platform: string): string | null {
  return platform === 'ios' ? `${IOS_STORE_ADDRESS}/app/id${IOS_APP_ID}?action=write-review` : null;
}
