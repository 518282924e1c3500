/*
 * Builds a whole liability row from an id and a balance, with the id serving as the name too;
 * `more` is spread last and therefore wins over any default, even the id.
 */
import type { Liability } from '@/core/records';

/** A debt for tests, which name only what they are about. */
export function debt(id: string, current_balance: number, more: Partial<Liability> = {}): Liability {
  return {
    id,
    family_id: 'home',
    name: id,
    category: 'PersonalLoan',
    lender: null,
    current_balance,
    original_amount: null,
    interest_rate: null,
    interest_type: null,
    is_secured: null,
    term_months: null,
    reason: null,
    notes: null,
    owner_id: null,
    start_date: null,
    status: 'Active',
    avatar_url: null,
    created_at: '',
    created_by: null,
    updated_at: '',
    updated_by: null,
    ...more,
  };
}
