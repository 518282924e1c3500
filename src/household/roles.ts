import type { FamilyMember, Role } from '@/core/records';
import type { TextKey, Translate } from '@/i18n/text';

// The words for who somebody is in the household: their rights, and their relationship to the others.

export type AssignableRole = Exclude<Role, 'owner'>;

/** What an owner can give; ownership itself is only handed over. */
export const ASSIGNABLE_ROLES: readonly { value: AssignableRole; descriptionKey: TextKey }[] = [
  { value: 'full', descriptionKey: 'invite.roleFullSub' },
  { value: 'basic', descriptionKey: 'invite.roleBasicSub' },
  { value: 'viewer', descriptionKey: 'invite.roleViewerSub' },
];

const roleKeys = new Map<string | null | undefined, TextKey>([
  ['owner', 'members.roleOwner'],
  ['full', 'members.roleFull'],
  ['basic', 'members.roleBasic'],
  ['viewer', 'members.roleViewer'],
]);

export function roleLabel(role: string | null | undefined, translate: Translate): string {
  const key = roleKeys.get(role);
  return key ? translate(key) : '';
}

/** The relationships are stored in Vietnamese, whatever the interface language. */
const relationKeys = new Map<string, TextKey>([
  ['Vợ/Chồng', 'members.relSpouse'],
  ['Con', 'members.relChild'],
  ['Cha/Mẹ', 'members.relParent'],
  ['Anh/Chị/Em', 'members.relSibling'],
  ['Khác', 'members.relOther'],
]);

export const RELATION_VALUES: readonly string[] = [...relationKeys.keys()];

/** A relationship of another origin is shown as it is stored. */
export function relationLabel(value: string | null | undefined, translate: Translate): string | null {
  const stored = value?.trim() ?? '';
  const key = relationKeys.get(stored);
  return key ? translate(key) : stored || null;
}

/** The parts in their order, without the blank ones and without repeats in whatever letter case. */
export function joinDistinct(parts: readonly (string | null | undefined)[], separator = ' · '): string {
  const kept = new Map<string, string>();
  for (const part of parts) {
    const text = part?.trim() ?? '';
    const folded = text.toLocaleLowerCase();
    if (text && !kept.has(folded)) kept.set(folded, text);
  }
  return [...kept.values()].join(separator);
}

/** The line under a member's name: their rights or relationship, and their age group. */
export function memberLine(member: FamilyMember, translate: Translate): string {
  const place = member.user_id
    ? roleLabel(member.family_role, translate)
    : (relationLabel(member.relationship, translate) ?? translate('members.member'));
  return joinDistinct([place, translate(member.type === 'Adult' ? 'members.adult' : 'members.child')]);
}
