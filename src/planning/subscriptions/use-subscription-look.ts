import { useHf } from '@/spending/hf-provider';
import { type Look, subscriptionLook } from '@/spending/looks';
import type { Subscription } from '@/spending/records';

/** A subscription without a look of its own looks like its category. */
export function useSubscriptionLook(): (subscription: Subscription) => Look {
  const { categoryById } = useHf();
  return (subscription) => subscriptionLook(subscription, categoryById.get(subscription.category_id ?? ''));
}
