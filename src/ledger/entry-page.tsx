import { Stack, useIsFocused, useRouter } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import type { Outcome } from '@/core/outcome';
import { type Read, useRead } from '@/core/read';
import type { Cashflow } from '@/core/records';
import { useText } from '@/i18n/text';
import { TxnIcon } from '@/ui/category-icons';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { LedgerRefresh } from '@/ui/ledger-refresh';
import { PageScrollView } from '@/ui/page-scroll-view';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { TextLink } from '@/ui/text-link';
import { colors, spacing, text } from '@/ui/theme';

import { useLedgerLock } from './ledger-lock';
import { toneOf } from './txn-history';

// The pages of single entries: of an asset's cash flows, and of a debt's repayments and charges.

/**
 * The entry to show. One that was seen and is gone has been deleted, here or by somebody else: it shows until its page
 * has closed.
 */
export function useEntry<E extends { id: string }>(
  id: string | undefined,
  fetch: (id: string) => Promise<Outcome<E | null>>,
  demo: (id: string) => E | null,
): E | Read<E | null> {
  const router = useRouter();
  const read = useRead(
    id ?? null,
    () => fetch(id ?? ''),
    () => demo(id ?? ''),
  );
  const [seen, setSeen] = useState<E | null>(null);
  if (read.data && read.data !== seen) setSeen(read.data);
  const gone = read.data === null && seen?.id === id && router.canGoBack();
  const focused = useIsFocused(); // Else what was opened above it would close in its place.
  useEffect(() => {
    if (gone && focused) router.back();
  }, [gone, focused, router]);
  return gone && seen ? seen : read;
}

export function EntryPage({ title, children }: { title: string; children: ReactNode }) {
  return (
    <PageScrollView refreshControl={<LedgerRefresh />} contentContainerStyle={styles.page}>
      <Stack.Screen options={{ title }} />
      {children}
    </PageScrollView>
  );
}

type EntryHeadProps = {
  entry: Pick<Cashflow, 'type' | 'kind' | 'amount'>;
  label: string;
  /** Of a debt: money in makes it grow, so the colours change sides. */
  debtMode?: boolean;
};

export function EntryHead({ entry: { type, kind, amount }, label, debtMode = false }: EntryHeadProps) {
  const { money } = useApp();
  const { ink, ground } = toneOf(type === 'In', debtMode);
  return (
    <RecordHead
      picture={
        <View style={[styles.tile, { backgroundColor: ground }]}>
          <TxnIcon type={type} kind={kind} size={28} color={ink} />
        </View>
      }
      label={label}
      figure={`${type === 'In' ? '+' : '−'} ${money(amount)}`}
      color={ink}
    />
  );
}

type EntryActionsProps = {
  busy: boolean;
  /** Each is missing where the person may not do it. */
  onEdit: (() => void) | undefined;
  onDelete: (() => void) | undefined;
};

export function EntryActions({ busy, onEdit, onDelete }: EntryActionsProps) {
  const t = useText();
  if (!onEdit && !onDelete) return null;
  return (
    <RoundActions>
      {onEdit && (
        <RoundAction
          icon={<Icon name="PencilSimple" color={colors.forest} />}
          label={t('common.edit')}
          onPress={onEdit}
          disabled={busy}
        />
      )}
      {onDelete && (
        <RoundAction
          danger
          icon={<Icon name="X" color={colors.white} />}
          label={t('common.delete')}
          onPress={onDelete}
          disabled={busy}
        />
      )}
    </RoundActions>
  );
}

/** Why an entry in closed books cannot go, and what to do; to people who may only look, why they can do nothing. */
export function ClosedNote({ text: reason, date }: { text: string; date: string }) {
  const { canWrite } = useApp();
  const { wayOut } = useLedgerLock();
  if (!canWrite) return <NotYoursNote />;
  return <EntryNote text={[reason, wayOut(date)].filter(Boolean).join(' ')} />;
}

/** The same over the form of an entry whose figures stand as they are. */
export function ClosedBooks({ date }: { date: string }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { lastClosed, wayOut } = useLedgerLock();
  const advice = wayOut(date);
  return (
    <InfoBox tone="warning">
      <Text style={text.title}>{t('ledgerLock.editTitle')}</Text>
      <Text style={text.paragraph}>{t('ledgerLock.editBody', { closed: formatDate(lastClosed) })}</Text>
      {advice && <Text style={text.paragraph}>{advice}</Text>}
    </InfoBox>
  );
}

/** Where else an entry belongs, and why it may not be changed here. */
export const EntryNotes = ({ children }: { children: ReactNode }) => (
  <View style={styles.notes}>{children}</View>
);

/** Leads to what it speaks of, where there is such a place. */
export function EntryNote({ text: note, onPress }: { text: string; onPress?: () => void }) {
  if (!onPress) return <Text style={text.paragraph}>{note}</Text>;
  return <TextLink title={note} onPress={onPress} atStart />;
}

/** Why somebody else's entry, or one that is a day old, may not be changed, and whom to ask. */
export function useNotYours(): string {
  const t = useText();
  const { myRole, members } = useApp();
  const owner = members.find(({ family_role: role }) => role === 'owner');
  return myRole === 'viewer' ? t('roles.viewerBody') : t('roles.notYours', { name: owner?.name ?? '' });
}

export const NotYoursNote = () => <EntryNote text={useNotYours()} />;

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  tile: {
    width: HEAD_PICTURE,
    height: HEAD_PICTURE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
  },
  notes: { gap: spacing.md },
});
