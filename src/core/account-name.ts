import type { Session } from '@supabase/supabase-js';

/** What the person called themselves when they signed up. */
export function accountName(session: Session | null): string {
  const name: unknown = session?.user.user_metadata.full_name;
  return typeof name === 'string' ? name : '';
}
