import { useState } from 'react';

import type { Family } from '@/core/records';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { avatarUrlOf } from '@/ui/image-choice';
import { useRefusal } from '@/ui/refusal';
import { Sheet } from '@/ui/sheet';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

import { addMember, saveMemberPhoto } from './data';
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
  const showToast = useToast();
  const { busy, write } = useWrite();
  const { refuse, refusalOf } = useRefusal<'name'>();
  const [form, setForm] = useState(NEW_MEMBER);

  async function add() {
    const details = detailsOf(form);
    if (details.name === '') return refuse('name', t('members.noName'));
    let photoKept = true;
    const added = await write(
      async () => {
        const outcome = await addMember(family.id, {
          ...details,
          avatar_url: avatarUrlOf(form.image) ?? null,
        });
        if (!outcome.error && form.image.kind === 'upload')
          photoKept = !(await saveMemberPhoto({ id: outcome.data, avatar_url: null }, form.image.base64))
            .error;
        return outcome;
      },
      { then: onDone, failure: 'members.createErr' },
    );
    if (!added) return;
    if (photoKept) showToast(t('common.created'));
    else showToast(t('members.avatarSaveErr'), 'error');
  }

  return (
    <>
      <MemberFields form={form} onChange={setForm} refusal={refusalOf('name')} />
      <Button title={t(busy ? 'members.adding' : 'members.addMemberBtn')} disabled={busy} onPress={add} />
    </>
  );
}
