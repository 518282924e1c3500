import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { useToday } from '@/core/present-day';
import type { FamilyMember } from '@/core/records';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { ErrorBanner } from '@/ui/error-banner';
import { SYSTEM } from '@/ui/illustrations';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { deleteMember, unlinkAccount } from './data';
import { useDeleteLock, wayOutOf } from './delete-lock';

type MemberRemovalProps = { member: FamilyMember; onDeleted: () => void };

/** The last part of a member's screen: how this member can leave the household. */
export function MemberRemoval({ member, onDeleted }: MemberRemovalProps) {
  const t = useText();
  if (member.family_role === 'owner') return <Note text={t('members.headCantDelete')} />;
  if (member.user_id !== null) return <UnlinkButton member={member} />;
  return <DeleteButton member={member} onDeleted={onDeleted} />;
}

function UnlinkButton({ member: { id, name } }: { member: FamilyMember }) {
  const t = useText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();

  async function unlink() {
    const agreed = await confirm({
      title: t('members.unlinkTitle', { name }),
      message: t('members.unlinkMsg', { name }),
      image: SYSTEM.warning,
      confirmLabel: t('members.unlinkConfirm'),
      cancelLabel: t('common.keep'),
      danger: true,
    });
    if (agreed) await write(() => unlinkAccount(id), { done: t('members.unlinkDone', { name }) });
  }

  return <Button variant="ghost" title={t('members.unlinkAccount')} disabled={busy} onPress={unlink} />;
}

function DeleteButton({ member, onDeleted }: MemberRemovalProps) {
  const t = useText();
  const dateText = useDateFormat();
  const errorText = useErrorText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { snapshots } = useApp();
  const today = useToday();
  const lock = useDeleteLock(member.id, snapshots.at(-1)?.as_of ?? null);
  const { name } = member;

  async function remove() {
    const agreed = await confirm({
      title: t('members.deleteTitle'),
      message: t('members.deleteMsg', { name }),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
      danger: true,
    });
    // Leaves before the refresh, which takes this screen's member away.
    if (agreed) await write(() => deleteMember(member), { then: onDeleted, atOnce: true });
  }

  switch (lock.state) {
    case 'reading':
      return null;
    case 'failed':
      return <ErrorBanner message={errorText(lock.error)} onRetry={lock.retry} />;
    case 'locked': {
      const wayOut = t(wayOutOf(lock.since, snapshots, today), { date: dateText(lock.since) });
      return <Note text={`${t('members.deleteLocked', { name })} ${wayOut}`} />;
    }
    case 'free':
      return <Button variant="ghost" title={t('members.deleteMember')} disabled={busy} onPress={remove} />;
  }
}

function Note({ text: note }: { text: string }) {
  return <Text style={[text.muted, styles.note]}>{note}</Text>;
}

const styles = StyleSheet.create({ note: { lineHeight: 20, textAlign: 'center' } });
