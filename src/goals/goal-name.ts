import type { FamilyMember, Goal } from '@/core/records';
import type { Translate } from '@/i18n/text';

/** What the database names the emergency fund that comes with a household. */
const FIRST_GOAL_NAME = 'Quỹ dự phòng';

/** The name to show; as long as nobody has given the first goal one it follows the language. Forms send the stored name. */
export function goalNameOf(t: Translate, { type, name }: Pick<Goal, 'type' | 'name'>): string {
  return type === 'EmergencyFund' && name === FIRST_GOAL_NAME ? t('catAssets.EmergencyFund') : name;
}

/** A goal whose owner has left is the household's. */
export function goalOwnerOf(
  t: Translate,
  { owner_id }: Pick<Goal, 'owner_id'>,
  members: readonly Pick<FamilyMember, 'id' | 'name'>[],
): string {
  return members.find(({ id }) => id === owner_id)?.name ?? t('goals.ofFamily');
}
