import { useState } from 'react';

import { InviteForm, type MadeInvite } from '@/household/invite-form';
import { InviteLink } from '@/household/invite-link';
import { RightGate } from '@/household/record-gate';

export default function InviteMember() {
  const [invite, setInvite] = useState<MadeInvite | null>(null);
  return (
    <RightGate title="invite.title" need="owner">
      {invite ? <InviteLink {...invite} /> : <InviteForm onCreated={setInvite} />}
    </RightGate>
  );
}
