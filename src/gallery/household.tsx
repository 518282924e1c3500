import { useState } from 'react';
import { ScrollView } from 'react-native';

import { AppStandIn } from '@/core/app-stand-in';
import type { FamilyMember } from '@/core/records';
import { OwnerSelectField } from '@/household/owner-select-field';
import { RoleNotice } from '@/household/role-notice';
import { AssetImageField } from '@/ui/asset-image-field';
import { CurrencySelectField } from '@/ui/currency-select-field';
import { Field } from '@/ui/field';
import type { ImageChoice } from '@/ui/image-choice';
import { formColumn } from '@/ui/responsive';
import { colors, spacing } from '@/ui/theme';
import { ConfirmProvider } from '@/ui/confirm';
import { ToastProvider } from '@/ui/toast';

/**
 * Fills in a whole record so that a sample states only what sets it apart. `more` is spread last
 * and therefore overrides the defaults, such as 'Child' over 'Adult'.
 */
const member = (id: string, name: string, more: Partial<FamilyMember> = {}): FamilyMember => ({
  id,
  name,
  family_id: 'f',
  type: 'Adult',
  relationship: null,
  family_role: null,
  avatar_url: null,
  user_id: null,
  account_linked_at: null,
  created_at: '2026-01-01T00:00:00Z',
  ...more,
});

/**
 * Together they cover a linked owner, a partner with a picture and a child whose long name tests
 * the layout.
 */
const members = [
  member('1', 'Lan', { family_role: 'owner', user_id: 'u' }),
  member('2', 'Minh', { relationship: 'Vợ/Chồng', avatar_url: 'member:02' }),
  member('3', 'Nguyễn Thị Quỳnh Như Hoàng Bảo Trâm', { relationship: 'Con', type: 'Child' }),
];

export default function HouseholdPage() {
  // Starts at Minh's id. The other two owner fields have fixed values, null for nobody and "gone"
  // for an id that no member has; a choice made in them changes this first field.
  const [owner, setOwner] = useState<string | null>('2');
  const [image, setImage] = useState<ImageChoice>({ kind: 'default' });
  const [currency, setCurrency] = useState('VND');
  return (
    <AppStandIn members={members} myRole="viewer">
      <ConfirmProvider>
        <ToastProvider>
          <ScrollView
            style={{ backgroundColor: colors.white }}
            contentContainerStyle={{ ...formColumn, padding: spacing.md, gap: spacing.lg }}
          >
            <RoleNotice />
            <AssetImageField category="Gold" value={image} onChange={setImage} />
            <OwnerSelectField members={members} value={owner} onChange={setOwner} />
            <OwnerSelectField members={members} value={null} onChange={setOwner} />
            <OwnerSelectField members={members} value="gone" onChange={setOwner} />
            <Field label="Currency">
              <CurrencySelectField value={currency} onChange={setCurrency} />
            </Field>
          </ScrollView>
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>
  );
}
