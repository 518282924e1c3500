import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useRead } from '@/core/read';
import { matchesSearch } from '@/core/search';
import { useText } from '@/i18n/text';
import { useHf, useHfActive } from '@/spending/hf-provider';
import type { Tag } from '@/spending/records';
import { fetchTagCounts } from '@/spending/tag-requests';
import { LedgerGate } from '@/spending-ui/ledger-gate';
import { CountedTag } from '@/spending-ui/tags/counted-tag';
import { byUse, type TagCounts } from '@/spending-ui/tags/tag-counts';
import { TagEditSheet } from '@/spending-ui/tags/tag-edit-sheet';
import { withoutHash } from '@/spending-ui/tags/tag-names';
import { DemoWall } from '@/ui/demo';
import { ErrorBanner } from '@/ui/error-banner';
import { useGradualRows } from '@/ui/gradual-rows';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { NewItemCard } from '@/ui/new-item-card';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Said } from '@/ui/said';
import { SearchField } from '@/ui/search-field';
import { sectionRow, SettingsSection } from '@/ui/settings';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, spacing, text } from '@/ui/theme';

export default function FlowTagsScreen() {
  const { demo } = useApp();
  useHfActive();
  if (demo) return <DemoWall />;
  return <Tags />;
}

function Tags() {
  const t = useText();
  const errorText = useErrorText();
  const { tags, txnWindow, error } = useHf();
  const [query, setQuery] = useState('');
  const [edited, setEdited] = useState<Tag | 'new' | null>(null);
  const [outdated, setOutdated] = useState(false);
  const countsRead = useRead('tag counts', fetchTagCounts, undefined, txnWindow);
  const counts = countsRead.error ? null : (countsRead.data ?? null);
  const found = byUse(
    tags.filter(({ name }) => matchesSearch([name], withoutHash(query))),
    counts,
  );

  return (
    <>
      <PageScrollView contentContainerStyle={styles.page}>
        {outdated && (
          <InfoBox tone="warning">
            <Text style={text.muted}>{t('errors.serverOutdated')}</Text>
          </InfoBox>
        )}
        <View style={styles.search}>
          <SearchField value={query} onChange={setQuery} placeholder={t('flow.tags.search')} />
        </View>
        <NewItemCard
          icon={<Icon name="Tag" size={22} color={colors.forest} />}
          subtitle={t('flow.tags.addSub')}
          a11y={t('flow.tags.create')}
          onPress={() => setEdited('new')}
        />
        {countsRead.error && !error && (
          <ErrorBanner message={errorText(countsRead.error)} onRetry={() => void countsRead.reload()} />
        )}
        <LedgerGate skeleton={['list']} count={5}>
          {countsRead.waiting ? (
            <SkeletonScreen parts={['list']} count={5} />
          ) : found.length > 0 ? (
            <TagCard tags={found} counts={counts} onPress={setEdited} />
          ) : (
            <Said answers={query !== ''} style={text.muted}>
              {t(withoutHash(query) ? 'common.noMatch' : 'flow.tags.empty')}
            </Said>
          )}
          {!countsRead.waiting && <Text style={text.fine}>{t('flow.tags.pageNote')}</Text>}
        </LedgerGate>
      </PageScrollView>
      <TagEditSheet
        tag={edited}
        suggestion={query}
        counts={counts}
        onClose={() => setEdited(null)}
        onChanged={countsRead.reload}
        onOutdated={() => setOutdated(true)}
      />
    </>
  );
}

type TagCardProps = {
  tags: readonly Tag[];
  counts: TagCounts | null;
  onPress: (tag: Tag) => void;
};

function TagCard({ tags, counts, onPress }: TagCardProps) {
  return (
    <SettingsSection>
      {useGradualRows(tags).map((tag) => (
        <Pressable
          key={tag.id}
          accessibilityRole="button"
          onPress={() => onPress(tag)}
          style={({ pressed }) => [sectionRow.row, styles.row, pressed && sectionRow.pressed]}
        >
          <CountedTag tag={tag} counts={counts} />
          <Icon name="CaretRight" size={18} color={colors.slate} />
        </Pressable>
      ))}
    </SettingsSection>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  search: { flexDirection: 'row' },
  row: { minHeight: 56 },
});
