/*
 * Puts a question before the end of the session, and words it more gravely when the signed-in
 * user's id stands in the device's list of unanswered entries.
 */
import { useApp } from '@/core/app-state';
import { deviceKeys } from '@/core/storage';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';

/** Signs out after a question. */
export function SignOutButton({ title }: { title: string }) {
  const t = useText();
  const confirm = useConfirm();
  const { session, signOut } = useApp();

  async function ask() {
    // What somebody else's ended session left may be there, too.
    const unsaved = session && (await deviceKeys.unansweredEntries.read())?.includes(session.user.id);
    // Without a session or a stored list `unsaved` is falsy, and the plain question is asked.
    const agreed = await confirm({
      image: SYSTEM.logOut,
      title: t('settings.signOutTitle'),
      message: t(unsaved ? 'settings.signOutUnsaved' : 'settings.signOutMsg'),
      confirmLabel: title,
      cancelLabel: t('settings.stay'),
      danger: Boolean(unsaved),
    });
    // Not waited for, so the press handler ends before the sign-out does.
    if (agreed) void signOut();
  }

  return <Button variant="ghost" title={title} onPress={ask} />;
}
