import type { Outcome } from '@/core/outcome';
import { order } from '@/core/server-functions';

/** Converts every amount of the household. `rate`: units of the present currency for one of the new. */
export function changeBaseCurrency(to: string, rate: number): Promise<Outcome> {
  return order('change_base_currency', { p_to: to, p_rate: rate });
}
