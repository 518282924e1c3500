import { Stack } from 'expo-router';
import { type ReactNode, useReducer, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import type { Read } from '@/core/read';
import { type TextKey, useText } from '@/i18n/text';
import { DemoWall } from '@/ui/demo';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { ModalHeader } from '@/ui/headers';
import { SYSTEM } from '@/ui/illustrations';
import { useLeaveScreen } from '@/ui/leave-screen';
import { FormsAbove } from '@/ui/open-forms';
import { PageScrollView } from '@/ui/page-scroll-view';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

import { RoleNotice } from './role-notice';

type Frame = {
  title: TextKey;
  /** A form that covers the screen, with its own header. */
  modal?: boolean;
  /** What the person's role must allow; everybody may read, in the demo too. */
  need?: 'read' | 'write' | 'manage' | 'owner';
  /** Over the explanation of a missing right, in place of "You cannot do this". */
  refusedTitle?: TextKey;
};

type RecordGateProps<R extends { id: string }> = Frame & {
  /** Of the household's lists, or read by the screen itself. */
  record: R | undefined | Read<R | null>;
  /** Says that there is no such record. */
  missing: TextKey;
  /** Drawn anew for another record only, so that later loads leave alone what was typed. */
  children: (record: R) => ReactNode;
};

/** How the database refuses to look for what cannot be an id, as in a damaged link. */
const NO_ID = '22P02';

/** Stands in front of every form of a record: demo, loading, no right, no such record; then the form. */
export function RecordGate<R extends { id: string }>({
  record,
  missing,
  children,
  ...frame
}: RecordGateProps<R>) {
  const errorText = useErrorText();
  const t = useText();
  const read = record && 'waiting' in record ? record : null;
  const present = record && 'waiting' in record ? record.data : record;
  // What was typed does not go with a record that somebody else deletes; saving it says that the record is gone.
  const [sheets, countSheet] = useReducer((open: number, change: number) => open + change, 0);
  const isForm = frame.modal || sheets > 0;
  const [held, setHeld] = useState<R | null>(null);
  if (isForm && present && present !== held) setHeld(present);
  const found = present ?? (isForm && held);
  return (
    <RightGate {...frame}>
      {found ? (
        <FormsAbove key={found.id} value={countSheet}>
          {children(found)}
        </FormsAbove>
      ) : (
        <Instead {...frame}>
          {read?.error && read.error.code !== NO_ID ? (
            <ErrorBanner message={errorText(read.error)} onRetry={() => void read.reload()} />
          ) : read?.waiting ? (
            <SkeletonScreen parts={['list']} />
          ) : (
            <EmptyState image={SYSTEM.folderEmpty} title={t(missing)} />
          )}
        </Instead>
      )}
    </RightGate>
  );
}

/** The same in front of a form for something new. */
export function RightGate({ children, ...frame }: Frame & { children: ReactNode }) {
  const t = useText();
  const { demo, householdKnown, error, refresh, canWrite, canManage, isOwner } = useApp();
  if (demo && frame.need !== 'read') return <DemoWall back={frame.modal} />;
  if (!householdKnown)
    return (
      <Instead {...frame}>
        {error === null ? (
          <SkeletonScreen parts={['list']} />
        ) : (
          <ErrorBanner message={error} onRetry={() => void refresh()} />
        )}
      </Instead>
    );
  const { need } = frame;
  const allowed = { write: canWrite, manage: canManage, owner: isOwner };
  if (!need || need === 'read' || allowed[need]) return children;
  return (
    <Instead {...frame}>
      <EmptyState
        image={SYSTEM.warning}
        title={t(frame.refusedTitle ?? 'roles.blockedTitle')}
        sub={need === 'write' ? undefined : t(REFUSED[need])}
      />
      {need === 'write' && <RoleNotice />}
    </Instead>
  );
}

const REFUSED = { manage: 'roles.needManager', owner: 'roles.needOwner' } as const;

/** What stands where the form would. */
function Instead({ title, modal = false, children }: Frame & { children: ReactNode }) {
  const t = useText();
  const leave = useLeaveScreen();
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {modal ? (
        <ModalHeader title={t(title)} onClose={leave} />
      ) : (
        <Stack.Screen options={{ title: t(title) }} />
      )}
      <View style={styles.body}>{children}</View>
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { padding: spacing.md, paddingBottom: spacing.xxl },
  body: { gap: spacing.md },
});
