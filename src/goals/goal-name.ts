import type { Goal } from '@/core/records';
import type { Translate } from '@/i18n/text';

/** What the database names the emergency fund that comes with a household. */
const FIRST_GOAL_NAME = 'Quỹ dự phòng';

/** The name to show; as long as nobody has given the first goal one it follows the language. Forms send the stored name. */
export function goalNameOf(t: Translate, { type, name }: Pick<Goal, 'type' | 'name'>): string {
  return type === 'EmergencyFund' && name === FIRST_GOAL_NAME ? t('catAssets.EmergencyFund') : name;
}
