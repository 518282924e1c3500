import { useState } from 'react';

import { InviteForm, type MadeInvite } from '@/household/invite-form';
import { InviteLink } from '@/household/invite-link';
import { OwnerOnly } from '@/household/owner-only';

export default function InviteMember() {
  const [invite, setInvite] = useState<MadeInvite | null>(null);
  return <OwnerOnly>{invite ? <InviteLink {...invite} /> : <InviteForm onCreated={setInvite} />}</OwnerOnly>;
}
