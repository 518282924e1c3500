import type { FamilyMember } from '@/core/records';
import { t } from '@/i18n/text';

import { joinDistinct, memberLine, relationLabel, roleLabel } from './roles';

const member: FamilyMember = {
  id: 'm1',
  family_id: 'f1',
  name: 'Na',
  type: 'Child',
  relationship: null,
  family_role: null,
  avatar_url: null,
  user_id: null,
  account_linked_at: null,
  created_at: '2026-01-01T00:00:00Z',
};

it.each([
  [{}, 'Member · Child'],
  [{ relationship: 'Con' }, 'Child'],
  [{ relationship: ' godmother ', type: 'Adult' }, 'godmother · Adult'],
  [{ relationship: 'Con', user_id: 'u1', family_role: 'owner', type: 'Adult' }, 'Head of household · Adult'],
  [{ user_id: 'u1' }, 'Child'],
] satisfies [Partial<FamilyMember>, string][])('describes the member %j', (fields, line) => {
  expect(memberLine({ ...member, ...fields }, t)).toBe(line);
});

it('knows the stored words and leaves others as they are', () => {
  expect(relationLabel(' Vợ/Chồng ', t)).toBe(t('members.relSpouse'));
  expect(relationLabel('vợ/chồng', t)).toBe('vợ/chồng');
  expect(relationLabel('  ', t)).toBeNull();
  expect(roleLabel('admin', t)).toBe('');
  expect(joinDistinct(['Con', 'con', ' ', undefined, 'Khác'])).toBe('Con · Khác');
});
