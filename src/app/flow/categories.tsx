import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { fetchCategoryCounts } from '@/spending/category-requests';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { useCategoryLabel, useWalletItems } from '@/spending/labels';
import type { Category, CategoryKind } from '@/spending/records';
import { forWallet } from '@/spending/wallets';
import { CategoryActions } from '@/spending-ui/categories/category-actions';
import { CategoryCard } from '@/spending-ui/categories/category-card';
import { CategoryEditSheet } from '@/spending-ui/categories/category-edit-sheet';
import { categoryLists } from '@/spending-ui/categories/category-list';
import { LedgerGate } from '@/spending-ui/ledger-gate';
import { SearchPicker } from '@/spending-ui/search-picker';
import { DemoWall } from '@/ui/demo';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon } from '@/ui/icon';
import { NewItemCard } from '@/ui/new-item-card';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Said } from '@/ui/said';
import { SearchField } from '@/ui/search-field';
import { SkeletonScreen } from '@/ui/skeleton';
import { TabBar } from '@/ui/tabs';
import { colors, spacing, text } from '@/ui/theme';

const EVERY_WALLET = '__all__';

export default function FlowCategoriesScreen() {
  const { demo } = useApp();
  useHfActive();
  if (demo) return <DemoWall />;
  return <Categories />;
}

function Categories() {
  const t = useText();
  const labelOf = useCategoryLabel();
  const walletItems = useWalletItems();
  const { myCategories, categoryScopes, writableWallets, txnWindow, error } = useHf();
  const [kind, setKind] = useState<CategoryKind>('expense');
  const [wallet, setWallet] = useState<string | null>(null);
  const [query, setQuery] = useState('');
  const [adding, setAdding] = useState(false);
  const [pressed, setPressed] = useState<Category | null>(null);
  const [working, setWorking] = useState<string | null>(null);

  const countsRead = useRead('category counts', fetchCategoryCounts, undefined, txnWindow);
  const counts = countsRead.error ? null : (countsRead.data ?? null);
  const { own, hidden, app } = categoryLists(forWallet(myCategories, wallet, categoryScopes), {
    kind,
    query,
    counts,
    labelOf,
  });
  const card = { counts, flat: query.trim() !== '', working, onPress: setPressed };

  return (
    <>
      <PageScrollView contentContainerStyle={styles.page}>
        <TabBar
          tabs={[
            { key: 'expense', label: t('flow.cats.expense') },
            { key: 'income', label: t('flow.cats.income') },
          ]}
          active={kind}
          onChange={setKind}
        />
        <LedgerGate skeleton={['summary', 'list']} count={6}>
          {writableWallets.length > 1 && (
            <SearchPicker
              label={t('flow.cats.walletFilter')}
              title={t('flow.cats.walletFilterTitle')}
              placeholder={t('flow.cats.allWallets')}
              searchPlaceholder={t('flow.add.walletSearch')}
              items={[
                { id: EVERY_WALLET, title: t('flow.cats.allWallets') },
                ...walletItems(writableWallets),
              ]}
              selectedId={wallet ?? EVERY_WALLET}
              onSelect={(id) => setWallet(id === EVERY_WALLET ? null : id)}
            />
          )}
          <View style={styles.search}>
            <SearchField value={query} onChange={setQuery} placeholder={t('flow.add.categorySearch')} />
          </View>
          <NewItemCard
            icon={<Icon name="ChartPieSlice" size={22} color={colors.forest} />}
            subtitle={t('flow.cats.addSub')}
            a11y={t('flow.cats.add')}
            onPress={() => setAdding(true)}
          />
          {countsRead.error && !error && (
            <ErrorBanner message={t('flow.cats.countsFailed')} onRetry={() => void countsRead.reload()} />
          )}
          {countsRead.waiting ? (
            <SkeletonScreen parts={['list']} count={6} />
          ) : (
            <>
              {own.length + hidden.length + app.length === 0 && (
                <Said style={text.muted}>{t('flow.cats.noMatch')}</Said>
              )}
              {wallet && query.trim() === '' && own.length + hidden.length === 0 && (
                <Text style={text.muted}>{t('flow.cats.walletEmpty')}</Text>
              )}
              {own.length + hidden.length > 0 && (
                <View style={styles.section}>
                  <SectionHead title={t('flow.cats.mineTitle')} sub={t('flow.cats.mineSub')} />
                  {own.length > 0 && <CategoryCard rows={own} {...card} />}
                  {hidden.length > 0 && (
                    <CategoryCard
                      title={t('flow.cats.hiddenGroup', { count: hidden.length })}
                      rows={hidden}
                      {...card}
                    />
                  )}
                </View>
              )}
              {app.length > 0 && (
                <View style={styles.section}>
                  <SectionHead title={t('flow.cats.appTitle')} sub={t('flow.cats.appSub')} />
                  <CategoryCard rows={app} {...card} />
                </View>
              )}
              <Text style={text.fine}>{t('flow.cats.pageNote')}</Text>
            </>
          )}
        </LedgerGate>
      </PageScrollView>
      <CategoryEditSheet visible={adding} kind={kind} onClose={() => setAdding(false)} />
      <CategoryActions
        pressed={pressed}
        onClose={() => setPressed(null)}
        counts={counts}
        onChanged={countsRead.reload}
        onWorking={setWorking}
      />
    </>
  );
}

function SectionHead({ title, sub }: { title: string; sub: string }) {
  return (
    <View style={styles.head}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {title}
      </Text>
      <Text style={text.fine}>{sub}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  search: { flexDirection: 'row' },
  section: { gap: spacing.md, marginTop: spacing.sm },
  head: { gap: 2 },
});
