import { useState } from 'react';

import type { Family } from '@/core/records';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { avatarUrlOf, photoIn, photoSaid } from '@/ui/image-choice';
import { useRefusal } from '@/ui/refusal';
import { Sheet } from '@/ui/sheet';
import { SheetBelow } from '@/ui/sheet-below';
import { useWrite } from '@/ui/write';

import { addMember } from './data';
import { detailsOf, MemberFields, NEW_MEMBER } from './member-fields';

type AddMemberSheetProps = { family: Family; visible: boolean; onClose: () => void };

/** Adds somebody who never signs in. */
export function AddMemberSheet({ family, visible, onClose }: AddMemberSheetProps) {
  const t = useText();
  return (
    <Sheet visible={visible} onClose={onClose} title={t('members.addTitle')} maxHeightRatio={0.92}>
      <AddMemberForm family={family} onDone={onClose} />
    </Sheet>
  );
}

function AddMemberForm({ family, onDone }: { family: Family; onDone: () => void }) {
  const t = useText();
  const { busy, write } = useWrite();
  const { refuse, refusalOf } = useRefusal<'name'>();
  const [form, setForm] = useState(NEW_MEMBER);

  async function add() {
    const details = detailsOf(form);
    if (details.name === '') return refuse('name', t('members.noName'));
    const member = { ...details, avatar_url: avatarUrlOf(form.image) ?? null };
    await write(() => addMember(family.id, member, photoIn(form.image)), {
      done: photoSaid(t, 'common.created'),
      then: onDone,
      failure: 'members.createErr',
    });
  }

  return (
    <>
      <MemberFields form={form} onChange={setForm} refusal={refusalOf('name')} />
      <SheetBelow>
        <Button title={t(busy ? 'members.adding' : 'members.addMemberBtn')} disabled={busy} onPress={add} />
      </SheetBelow>
    </>
  );
}
