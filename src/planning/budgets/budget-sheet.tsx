import { useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { AmountPanel, AmountRow } from '@/entry/amount-panel';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useBudgetLabel, useWalletItems } from '@/spending/labels';
import { budgetLook } from '@/spending/looks';
import { saveBudget } from '@/spending/planning-requests';
import type { Budget } from '@/spending/records';
import { HfLookRow } from '@/spending-ui/looks/look-choices';
import { HfLookPicker } from '@/spending-ui/looks/look-picker';
import { SearchPicker, type SearchPickerItem } from '@/spending-ui/search-picker';
import { Button } from '@/ui/button';
import { Field, Input } from '@/ui/field';
import { SearchField } from '@/ui/search-field';
import { Sheet } from '@/ui/sheet';
import { useWrite } from '@/ui/write';

import { BudgetCategories, CategoriesBox } from './budget-categories';
import {
  BUDGET_NAME_MAX,
  BUDGET_NOTE_MAX,
  type BudgetForm,
  budgetFormOf,
  budgetInputOf,
  canSaveBudget,
  draftOf,
  newBudgetForm,
  withScope,
} from './budget-form';

type BudgetSheetProps = {
  visible: boolean;
  /** The one to edit; null for a new one. */
  budget: Budget | null;
  /** All of them: a category has one budget for each wallet, and one for all wallets. */
  budgets: readonly Budget[];
  /** What a new budget watches. */
  defaultWallet?: string | null;
  onClose: () => void;
  /** Reads the budgets anew. */
  onSaved: () => Promise<void>;
};

/** Sets a limit for a pay cycle, or changes it. */
export function BudgetSheet({ visible, ...props }: BudgetSheetProps) {
  return visible ? <OpenSheet key={props.budget?.id} {...props} /> : null;
}

const ALL = '__all__';

type Page = 'form' | 'look' | 'amount' | 'categories';

function OpenSheet({
  budget,
  budgets,
  defaultWallet = null,
  onClose,
  onSaved,
}: Omit<BudgetSheetProps, 'visible'>) {
  const t = useText();
  const { baseCurrency } = useApp();
  const decimals = useMoneyDecimals();
  const labels = useBudgetLabel();
  const { busy, write } = useWrite();
  const [opened] = useState(() => (budget ? budgetFormOf(budget) : newBudgetForm(defaultWallet)));
  const [form, setForm] = useState(opened);
  const [page, setPage] = useState<Page>('form');
  const [query, setQuery] = useState('');
  const change = (part: Partial<BudgetForm>) => setForm((latest) => ({ ...latest, ...part }));

  const editing = budget?.id ?? null;
  const draft = draftOf(form);
  const look = form.look ?? budgetLook(budget ?? {}, labels.firstCat(draft));
  const chosen = draft.category_ids.length;
  const toForm = () => setPage('form');

  function open(next: Page) {
    setQuery('');
    setPage(next);
  }

  const save = () =>
    write(() => saveBudget(budgetInputOf(form, opened, budget)), {
      done: t('flow.budget.saved'),
      then: onClose,
      refresh: onSaved,
    });

  const titles = {
    look: t('flow.budget.icon'),
    amount: t('flow.budget.limit'),
    categories: t('flow.budget.categoriesTitle'),
  };
  const buttons = {
    form: <Button title={t('flow.add.save')} disabled={busy || !canSaveBudget(form)} onPress={save} />,
    categories: (
      <Button
        title={
          t('flow.budget.done') + (chosen > 0 ? ` · ${t('flow.budget.selectedCount', { n: chosen })}` : '')
        }
        onPress={toForm}
      />
    ),
    look: <Button title={t('common.done')} onPress={toForm} />,
    amount: undefined,
  };

  return (
    <Sheet
      visible
      onClose={onClose}
      title={t(budget ? 'flow.budget.edit' : 'flow.budget.add')}
      maxHeightRatio={0.9}
      sub={page === 'form' ? undefined : { title: titles[page], onClose: toForm }}
      above={
        page === 'categories' && (
          <SearchField value={query} onChange={setQuery} placeholder={t('flow.add.categorySearch')} />
        )
      }
      below={buttons[page]}
    >
      {page === 'form' && (
        <>
          <ScopeField
            walletId={form.walletId}
            onChange={(walletId) => setForm((latest) => withScope(latest, walletId, budgets, editing))}
          />
          <Field label={t('flow.budget.categories')}>
            <CategoriesBox draft={draft} look={look} onPress={() => open('categories')} />
          </Field>
          <Field label={t('flow.budget.name')} hint={t('flow.budget.nameHint')}>
            <Input
              value={form.name}
              onChangeText={(name) => change({ name })}
              maxLength={BUDGET_NAME_MAX}
              placeholder={draft.is_total || chosen === 1 ? labels.name(draft) : t('flow.budget.namePh')}
            />
          </Field>
          <Field label={t('flow.budget.icon')} hint={t('flow.budget.iconHint')}>
            <HfLookRow look={look} onPress={() => open('look')} />
          </Field>
          <Field label={t('flow.budget.limit')} hint={t('flow.budget.limitHint')}>
            <AmountRow value={form.amount} currency={baseCurrency} onPress={() => open('amount')} />
          </Field>
          <Field label={t('flow.budget.note')}>
            <Input
              multiline
              value={form.note}
              onChangeText={(note) => change({ note })}
              maxLength={BUDGET_NOTE_MAX}
              placeholder={t('flow.budget.notePh')}
            />
          </Field>
        </>
      )}
      {page === 'look' && (
        <HfLookPicker value={look} onChange={(picked) => change({ look: picked })} arts={['illus']} />
      )}
      {page === 'amount' && (
        <AmountPanel
          initial={form.amount}
          currency={baseCurrency}
          decimals={decimals}
          onDone={(amount) => {
            change({ amount });
            toForm();
          }}
        />
      )}
      {page === 'categories' && (
        <BudgetCategories
          form={form}
          opened={opened}
          onChange={setForm}
          budgets={budgets}
          editing={editing}
          query={query}
        />
      )}
    </Sheet>
  );
}

type ScopeFieldProps = { walletId: string | null; onChange: (walletId: string | null) => void };

function ScopeField({ walletId, onChange }: ScopeFieldProps) {
  const t = useText();
  const { wallets, walletById } = useHf();
  // A budget keeps watching a wallet that was archived.
  const own = walletById.get(walletId ?? '');
  const offered = own && !wallets.includes(own) ? [...wallets, own] : wallets;
  const items: SearchPickerItem[] = useWalletItems()(offered).map((item) => ({
    ...item,
    sub: t('flow.budget.walletSub'),
    right: undefined,
  }));
  const all: SearchPickerItem = {
    id: ALL,
    title: t('flow.budget.allWallets'),
    sub: t('flow.budget.allWalletsSub'),
    look: { glyph: 'wallet', color: 'stone' },
  };
  return (
    <SearchPicker
      label={t('flow.budget.wallet')}
      title={t('flow.budget.wallet')}
      placeholder={t(walletId ? 'flow.budget.unknownWallet' : 'flow.budget.allWallets')}
      searchPlaceholder={t('flow.add.walletSearch')}
      items={[all, ...items]}
      selectedId={walletId ?? ALL}
      onSelect={(id) => onChange(id === ALL ? null : id)}
    />
  );
}
