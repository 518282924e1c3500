import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { clockOf } from '@/core/dates';
import { useErrorText } from '@/core/errors';
import type { BackendError } from '@/core/outcome';
import { useRead } from '@/core/read';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { type ActivityLogEntry, type ActivityPage, activityText, fetchActivity } from '@/profile/activity';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, spacing, text } from '@/ui/theme';

export default function ActivityLogScreen() {
  return (
    <RightGate title="activityLog.title">
      <ActivityLog />
    </RightGate>
  );
}

function ActivityLog() {
  const t = useText();
  const errorText = useErrorText();
  const { family } = useApp();
  const {
    data: first,
    error,
    waiting,
    reload,
  } = useRead(family?.id ?? null, () => fetchActivity(family?.id ?? '', []));
  const empty = first ? first.entries.length === 0 : !family;
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {waiting && <SkeletonScreen parts={['list']} />}
      {empty && (
        <EmptyState
          image={SYSTEM.listEmpty}
          title={t('activityLog.emptyTitle')}
          sub={t('activityLog.emptySub')}
        />
      )}
      {/* When something new was logged, the list begins anew. */}
      {family && first && !empty && <Log key={first.entries[0]?.id} familyId={family.id} first={first} />}
    </PageScrollView>
  );
}

function Log({ familyId, first }: { familyId: string; first: ActivityPage }) {
  const t = useText();
  const errorText = useErrorText();
  const [later, setLater] = useState<ActivityPage>({ entries: [], more: first.more });
  const [loading, setLoading] = useState(false);
  const [error, setError] = useState<BackendError | null>(null);
  const entries = [...first.entries, ...later.entries];

  async function showMore() {
    setLoading(true);
    const next = await fetchActivity(familyId, entries);
    setLoading(false);
    setError(next.error);
    if (next.data) setLater({ entries: [...later.entries, ...next.data.entries], more: next.data.more });
  }

  return (
    <>
      <Text style={text.muted}>{t('activityLog.lead')}</Text>
      <View>
        {entries.map((entry, place) => (
          <Entry key={entry.id} entry={entry} ruled={place > 0} />
        ))}
      </View>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void showMore()} />}
      {later.more ? (
        <Button
          variant="ghost"
          title={t(loading ? 'common.loading' : 'activityLog.loadMore')}
          disabled={loading}
          onPress={() => void showMore()}
        />
      ) : (
        <Text style={[text.fine, styles.centred]}>{t('activityLog.retention')}</Text>
      )}
    </>
  );
}

function Entry({ entry, ruled }: { entry: ActivityLogEntry; ruled: boolean }) {
  const t = useText();
  const date = useDateFormat();
  const { money } = useApp();
  const { key, params } = activityText(entry, { money, date, unknown: t('activityLog.actorUnknown') });
  return (
    <View style={[styles.entry, ruled && styles.ruled]}>
      <Text style={text.fine}>{`${date(entry.at)} · ${clockOf(entry.at)}`}</Text>
      <Text style={styles.what}>{t(key, params)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  centred: { textAlign: 'center' },
  entry: { gap: 2, paddingVertical: 12 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  what: { ...text.body, lineHeight: 22 },
});
