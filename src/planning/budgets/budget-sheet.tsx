import { useState } from 'react';
import { View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useSheetForm } from '@/core/kept-form';
import { AmountRow } from '@/entry/amount-panel';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useBudgetLabel, useWalletItems } from '@/spending/labels';
import { latestOf } from '@/spending/latest-record';
import { budgetLook } from '@/spending/looks';
import { fetchBudgets, saveBudget } from '@/spending/planning-requests';
import type { Budget } from '@/spending/records';
import { useSystemIds } from '@/spending/system-categories';
import { HfLookRow } from '@/spending-ui/looks/look-choices';
import { PaydayLink } from '@/spending-ui/payday-sheet';
import { SearchPicker, type SearchPickerItem } from '@/spending-ui/search-picker';
import { Field, Input } from '@/ui/field';
import { KeptSheet } from '@/ui/kept-sheet';
import { SearchField } from '@/ui/search-field';
import { useWrite } from '@/ui/write';

import { PlanSheet } from '../plan-sheet';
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
  withoutLostCategories,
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
};

/** Sets a limit for a pay cycle, or changes it. */
export function BudgetSheet({ visible, ...props }: BudgetSheetProps) {
  return (
    <KeptSheet name={props.budget ? 'edited budget' : 'new budget'} visible={visible} onClose={props.onClose}>
      {(close) => (
        <TypedAmounts>
          <OpenSheet key={props.budget?.id} {...props} onClose={close} />
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

const ALL = '__all__';

function OpenSheet({ budget, budgets, defaultWallet = null, onClose }: Omit<BudgetSheetProps, 'visible'>) {
  const t = useText();
  const { baseCurrency } = useApp();
  const labels = useBudgetLabel();
  const { busy, write } = useWrite();
  const [opened] = useState(() => (budget ? budgetFormOf(budget) : newBudgetForm(defaultWallet)));
  const { categories, reload } = useHf();
  const [typed, setForm] = useSheetForm(() => opened, budget ? opened : undefined);
  const form = withoutLostCategories(typed, opened, categories);
  const [query, setQuery] = useState('');
  const change = (part: Partial<BudgetForm>) => setForm((latest) => ({ ...latest, ...part }));

  const editing = budget?.id ?? null;
  const draft = draftOf(form);
  const look = form.look ?? budgetLook(budget ?? {}, labels.firstCat(draft));
  const chosen = draft.category_ids.length;
  const { otherOut } = useSystemIds();
  const uncounted = draft.category_ids.some((id) => otherOut.has(id));

  async function send() {
    const stored = await latestOf(budget, fetchBudgets);
    return stored.error ? stored : saveBudget(budgetInputOf(form, opened, stored.data));
  }
  const save = () =>
    write(send, {
      done: t('flow.budget.saved'),
      then: onClose,
      refresh: reload,
    });

  return (
    <PlanSheet
      title={t(budget ? 'flow.budget.edit' : 'flow.budget.add')}
      maxHeightRatio={0.9}
      onClose={onClose}
      save={{ busy, ready: canSaveBudget(form), onPress: save }}
      look={{
        title: t('flow.budget.icon'),
        value: look,
        onChange: (picked) => change({ look: picked }),
        arts: ['illus'],
      }}
      amount={{
        title: t('flow.budget.limit'),
        value: form.amount,
        onChange: (amount) => change({ amount }),
      }}
      further={{
        title: t('flow.budget.categoriesTitle'),
        above: <SearchField value={query} onChange={setQuery} placeholder={t('flow.add.categorySearch')} />,
        done:
          t('flow.budget.done') + (chosen > 0 ? ` · ${t('flow.budget.selectedCount', { n: chosen })}` : ''),
        content: (
          <BudgetCategories
            form={form}
            opened={opened}
            onChange={setForm}
            budgets={budgets}
            editing={editing}
            query={query}
          />
        ),
      }}
    >
      {(open) => (
        <>
          <ScopeField
            walletId={form.walletId}
            onChange={(walletId) => setForm((latest) => withScope(latest, walletId, budgets, editing))}
          />
          <Field
            label={t('flow.budget.categories')}
            hint={uncounted ? t('flow.overview.otherOutNote') : undefined}
          >
            <CategoriesBox
              draft={draft}
              look={look}
              onPress={() => {
                setQuery('');
                open('further');
              }}
            />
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
          <View>
            <Field label={t('flow.budget.limit')} hint={t('flow.budget.limitHint')}>
              <AmountRow value={form.amount} currency={baseCurrency} onPress={() => open('amount')} />
            </Field>
            <PaydayLink />
          </View>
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
    </PlanSheet>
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
