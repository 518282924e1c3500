import type { Asset } from '@/core/records';

/** An asset for tests, which name only what they are about. */
export function asset(id: string, current_value: number, more: Partial<Asset> = {}): Asset {
  return {
    id,
    family_id: 'home',
    name: id,
    brand: null,
    category: 'Cash',
    currency: 'USD',
    current_value,
    principal: current_value,
    value_adjustment: 0,
    foreign_amount: null,
    do_not_sell: false,
    liquidity: 'High',
    risk_level: null,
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
