import { revokeRefreshToken } from '@/core/backend';

import type { MailLink } from './mail-link';

/** The link in a confirmation mail leads to the app's first page, and the address tells what became of it. */
function readAddress(): MailLink | null {
  const told = new URLSearchParams(location.hash.slice(1));
  const token = told.get('refresh_token');
  if (!token && !told.has('error_code')) return null;
  // It would also sign in whoever finds the address in this browser's history.
  history.replaceState(history.state, '', location.pathname + location.search);
  if (token) void revokeRefreshToken(token);
  return token ? 'confirmed' : 'expired';
}

let arrivedBy = readAddress();

/** Gives it once; whoever comes to the first page again did not come by the link. */
export function takeMailLink(): MailLink | null {
  const link = arrivedBy;
  arrivedBy = null;
  return link;
}
