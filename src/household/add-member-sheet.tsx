import { useState } from 'react';

import { useApp } from '@/core/app-state';
import type { Family } from '@/core/records';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useFailedWrite } from '@/ui/failed-write';
import { avatarUrlOf } from '@/ui/image-choice';
import { useRefusal } from '@/ui/refusal';
import { Sheet } from '@/ui/sheet';
import { useStillOpen } from '@/ui/still-open';
import { useToast } from '@/ui/toast';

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
  const { refresh } = useApp();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const stillOpen = useStillOpen();
  const { refuse, refusalOf } = useRefusal<'name'>();
  const [form, setForm] = useState(NEW_MEMBER);
  const [adding, setAdding] = useState(false);

  async function add() {
    const details = detailsOf(form);
    if (details.name === '') return refuse('name', t('members.noName'));
    setAdding(true);
    const { data: id, error } = await addMember(family.id, {
      ...details,
      avatar_url: avatarUrlOf(form.image) ?? null,
    });
    const photo =
      !error && form.image.kind === 'upload'
        ? await saveMemberPhoto({ id, avatar_url: null }, form.image.base64)
        : null;
    setAdding(false);
    if (error) return failedWrite(error, 'members.createErr');
    if (stillOpen()) onDone();
    await refresh();
    if (photo?.error) showToast(t('members.avatarSaveErr'), 'error');
    else showToast(t('common.created'));
  }

  return (
    <>
      <MemberFields form={form} onChange={setForm} refusal={refusalOf('name')} />
      <Button title={t(adding ? 'members.adding' : 'members.addMemberBtn')} disabled={adding} onPress={add} />
    </>
  );
}
