/*
 * Lays out the search, filter and knowledge-page components with sample content. The search text,
 * the chosen kinds, the wallet and the open sheet are held as state here, and the second tool row,
 * the sheet and both wallet selects read and write it together. The numbers of shown and total
 * entries are fixed: typing or choosing changes the controls, but no list is filtered. The
 * knowledge page at the bottom is plain content and depends on none of that state.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { Chip } from '@/ui/badge';
import { ConfirmProvider } from '@/ui/confirm';
import { FilterGroup, FilterIconButton, FilterSelect, FilterSheet } from '@/ui/filters';
import { Icon } from '@/ui/icon';
import { KBody, KBullet, KFormula, KLede, KNote, KnowledgePage, KRow, KSection, KStep } from '@/ui/knowledge';
import { FlowGuideLink, KnowledgeLink } from '@/ui/knowledge-link';
import { ListTools } from '@/ui/list-tools';
import { pageColumn } from '@/ui/responsive';
import { colors, spacing, text } from '@/ui/theme';
import { ToastProvider } from '@/ui/toast';

/**
 * The position in this list becomes the option's key, so 'All wallets' is '0' and 'Old card' is
 * '5'. Moving an entry changes what a chosen key points to, and the first must stay first for the
 * starting choice to mean all wallets.
 */
const WALLETS = [
  'All wallets',
  'Cash',
  'Everyday card',
  'Savings for the journey to the sea',
  'Shared',
  'Old card',
];
/**
 * Fills the callbacks of the first tool row, whose empty search and count of 0 therefore stay as
 * they are.
 */
const nothing = () => {};

export default function Lists() {
  // A word here and one kind below put the second tool row into its filtered state from the first
  // render, with a filter count of 1.
  const [query, setQuery] = useState('coffee');
  const [open, setOpen] = useState(false);
  const [kinds, setKinds] = useState<readonly string[]>(['Expense']);
  // Holds a key made from a position in WALLETS, not a label. The select on the page and the one
  // in the sheet share it, so a choice in either shows in both.
  const [wallet, setWallet] = useState('0');

  // Takes a chosen kind out or puts a missing one at the end, in both cases as a new array, since
  // React may skip the render when a setter gets the same reference. From ['Expense'], pressing
  // Income gives ['Expense', 'Income'], and pressing Expense then leaves ['Income'].
  const flip = (kind: string) =>
    setKinds(kinds.includes(kind) ? kinds.filter((other) => other !== kind) : [...kinds, kind]);

  return (
    <ConfirmProvider>
      <ToastProvider>
        <ScrollView>
          <View style={[pageColumn, { padding: spacing.md, gap: spacing.lg }]}>
            <View style={{ flexDirection: 'row', gap: spacing.lg }}>
              <FilterIconButton count={0} onPress={() => setOpen(true)} />
              <FilterIconButton count={3} onPress={() => setOpen(true)} />
              <FilterIconButton count={12} onPress={() => setOpen(true)} />
            </View>
            <ListTools
              query=""
              onQuery={nothing}
              placeholder="Search by note or category"
              filterCount={0}
              onOpenFilter={() => setOpen(true)}
              shown={128}
              total={128}
              onReset={nothing}
            />
            <ListTools
              query={query}
              onQuery={setQuery}
              placeholder="Search by note or category"
              filterCount={kinds.length}
              onOpenFilter={() => setOpen(true)}
              shown={12}
              total={1280}
              onReset={() => {
                // Resetting clears the search and the kinds and leaves the wallet as chosen; the
                // sheet's own clearing drops the kinds alone.
                setQuery('');
                setKinds([]);
              }}
              note="Totals count these only."
            />
            <FilterSelect
              label="Wallet"
              value={wallet}
              options={WALLETS.map((label, i) => ({ key: `${i}`, label }))}
              onChange={setWallet}
            />
            <FilterSheet
              visible={open}
              onClose={() => setOpen(false)}
              activeCount={kinds.length}
              onClear={() => setKinds([])}
            >
              <FilterGroup label="Kind">
                {['Expense', 'Income', 'Transfer', 'Repayment'].map((kind) => (
                  <Chip key={kind} label={kind} active={kinds.includes(kind)} onPress={() => flip(kind)} />
                ))}
              </FilterGroup>
              <FilterSelect
                label="Wallet"
                value={wallet}
                options={WALLETS.map((label, i) => ({ key: `${i}`, label }))}
                onChange={setWallet}
              />
            </FilterSheet>
            <KnowledgeLink title="How the score is made" sub="Five parts, each worth 20 points" href="/" />
            <FlowGuideLink topic="subs" />
            <Text style={text.h3}>A knowledge page</Text>
          </View>
          <KnowledgePage>
            <KLede>Interest on interest: what your savings earn stays in, and earns too from then on.</KLede>
            <KSection
              icon={<Icon name="Question" size={22} color={colors.forest} />}
              title="How it is worked out"
            >
              <KBody>Every month the balance earns its share of the yearly rate.</KBody>
              <KStep n={1} text="The balance at the start of the month is multiplied by the monthly rate." />
              <KStep
                n={2}
                text="What you add that month comes on top, and the next month starts from there."
              />
              <KFormula
                text="balance × (1 + rate ÷ 12) + monthly amount"
                note="The rate is the yearly one."
              />
            </KSection>
            <KSection
              icon={<Icon name="Check" size={22} color={colors.forest} />}
              title="Good signs"
              tone="good"
            >
              <KBullet
                icon={<Icon name="Coins" size={18} color={colors.forest} />}
                text="You add something every month."
              />
            </KSection>
            <KSection title="Be careful" tone="warn">
              <KBody>Nobody can promise a rate for twenty years.</KBody>
            </KSection>
            <KNote>A note that belongs to the section above.</KNote>
            <KSection title="An example">
              <KRow label="Put in over ten years" value="120,000,000 ₫" />
              <KRow label="Earned on top, with a label that takes two lines" value="54,230,000 ₫" last />
            </KSection>
          </KnowledgePage>
        </ScrollView>
      </ToastProvider>
    </ConfirmProvider>
  );
}
