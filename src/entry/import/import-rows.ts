import { failed, type Outcome, succeeded } from '@/core/outcome';
import { t } from '@/i18n/text';
import { fetchCategories, saveCategory } from '@/spending/category-requests';
import {
  fetchFormerImports,
  type ImportNames,
  type ImportRow,
  importSetOpening,
  importTxns,
  saveImportNames,
} from '@/spending/import-requests';
import { categoryLabelOf } from '@/spending/labels';
import { nameKey } from '@/spending/name-key';
import type { Category, Wallet } from '@/spending/records';
import { fetchWallets, saveWallet } from '@/spending/wallet-requests';
import { ownCategories } from '@/spending/wallets';

import { categoryIdFor, categoryIdsByKey, categoryKey, systemKeysOf } from './import-categories';
import { dropExisting, numberCopies, readSavedTxns, savedEntries } from './import-duplicates';
import { buildMoneyLoverPlan, type MlOp, type MlPlan } from './import-plan';
import { balanceRuleOf, findOutsideWallet, landingsOf, type MlLanding } from './import-wallets';
import type { MlRow } from './money-lover-file';

const BATCH = 500;

export type ImportWish = {
  rows: readonly MlRow[];
  /** The names of wallets in the file that stay apart from those the person has. */
  separate: ReadonlySet<string>;
  /** Whether others keep the balance they have, where the person chose; see `balanceRuleOf`. */
  kept: ReadonlyMap<string, boolean>;
};

export type ImportResult = {
  imported: number;
  /** Entries that were there already. */
  skipped: number;
  /** How many wallets hold the file now. */
  wallets: number;
};

/** Hears how many entries are stored, and of how many. */
type Progress = (saved: number, total: number) => void;

/** One after the other, until one fails or the signal comes. */
async function inTurn<Item, T>(
  items: readonly Item[],
  signal: AbortSignal,
  write: (item: Item) => Promise<Outcome<T>>,
): Promise<Outcome<T[]>> {
  const answers: T[] = [];
  for (const item of items) {
    if (signal.aborted) return failed({ message: 'The import was ended.' });
    const answer = await write(item);
    if (answer.error) return answer;
    answers.push(answer.data);
  }
  return succeeded(answers);
}

async function landWallet(landing: MlLanding): Promise<Outcome<string>> {
  if (landing.into) return succeeded(landing.into.id);
  const { name, kind, wallet } = landing;
  return saveWallet({ id: null, name, kind, openingBalance: wallet.opening, formName: `import ${name}` });
}

/** The wallet that stands for all that are not in the file; it counts in no total. */
async function landOutside(
  name: string,
  myWallets: readonly Wallet[],
  names: ImportNames,
): Promise<Outcome<string>> {
  const known = await findOutsideWallet(myWallets, names);
  if (known) return succeeded(known.id);
  return saveWallet({
    id: null,
    name,
    kind: 'cash',
    openingBalance: 0,
    excludeFromTotal: true,
    formName: `import ${name}`,
  });
}

/** The ids of all categories by their key, with new ones for the entries that have none yet. */
async function landCategories(
  plan: MlPlan,
  ops: readonly MlOp[],
  myCategories: readonly Category[],
  signal: AbortSignal,
): Promise<Outcome<ReadonlyMap<string, string>>> {
  const ids = await categoryIdsByKey(myCategories, (category) => categoryLabelOf(t, category));
  const needed = new Set(ops.map(({ kind, category }) => categoryKey(kind, category ?? '')));
  const missing = plan.categories.filter(({ kind, name }) => {
    const key = categoryKey(kind, name);
    return needed.has(key) && !ids.has(key);
  });
  const made = await inTurn(missing, signal, ({ kind, name }) =>
    saveCategory({ id: null, kind, name, formName: `import ${kind} ${name}` }),
  );
  if (made.error) return made;
  for (const [at, { kind, name }] of missing.entries()) ids.set(categoryKey(kind, name), made.data[at] ?? '');
  return succeeded(ids);
}

const inBatches = <T>(items: readonly T[]): T[][] =>
  Array.from({ length: Math.ceil(items.length / BATCH) }, (_, at) =>
    items.slice(at * BATCH, (at + 1) * BATCH),
  );

/**
 * Stores what a file holds, in the wallets and categories that there are at this moment: after an import that broke off
 * it finds what that one stored and adds the rest.
 */
export async function importRows(
  me: string,
  { rows, separate, kept: keeps }: ImportWish,
  signal: AbortSignal,
  onProgress: Progress = () => {},
): Promise<Outcome<ImportResult>> {
  const [lists, categories, former] = await Promise.all([
    fetchWallets(me),
    fetchCategories(),
    fetchFormerImports(),
  ]);
  if (lists.error) return lists;
  if (former.error) return former;
  if (categories.error) return categories;
  const isMine = ({ owner_id }: Wallet) => owner_id === me;
  const myWallets = lists.data.wallets.filter(isMine);
  const myArchived = lists.data.archived.filter(isMine);
  const myCategories = ownCategories(categories.data, me);
  const outside = t('flow.import.outsideWallet');
  const formerNames = former.data.names;
  const plan = buildMoneyLoverPlan(rows, outside, systemKeysOf(myCategories));

  const landings = landingsOf(plan.wallets, myWallets, separate, formerNames);
  const places = landings.map((landing) => ({
    name: landing.wallet.name,
    land: () => landWallet(landing),
  }));
  if (plan.usesOutside)
    places.push({ name: outside, land: () => landOutside(outside, myWallets, formerNames) });
  const landed = await inTurn(places, signal, ({ land }) => land());
  if (landed.error) return landed;
  const walletIds = new Map(places.map(({ name }, at) => [name, landed.data[at] ?? '']));
  const names = new Map([...walletIds].map(([name, id]) => [id, name]));

  // What stands in a wallet that was archived since is there, too.
  const nameOf = new Map([...walletIds.keys()].map((name) => [nameKey(name), name]));
  for (const { id, name } of myArchived) {
    const inFile = nameOf.get(nameKey(formerNames.get(id) ?? name));
    if (inFile !== undefined) names.set(id, inFile);
  }
  // Wallets that were made just now hold nothing yet.
  const isFilled = [...myWallets, ...myArchived].some(({ id }) => names.has(id));
  const saved = isFilled ? await readSavedTxns(plan.ops.map(({ date }) => date)) : succeeded([]);
  if (saved.error) return saved;
  const { kept, skipped } = dropExisting(plan.ops, savedEntries(saved.data, names));
  const categoryIds = await landCategories(plan, kept, myCategories, signal);
  if (categoryIds.error) return categoryIds;

  const rowOf = (op: MlOp): Omit<ImportRow, 'copy'> => ({
    wallet_id: walletIds.get(op.wallet) ?? '',
    to_wallet_id: walletIds.get(op.toWallet ?? '') ?? null,
    kind: op.kind,
    amount: op.amount,
    category_id: categoryIdFor(op, categoryIds.data),
    note: op.note,
    occurred_on: op.date,
    tags: op.tags,
  });
  const missingRows = numberCopies(kept.map(rowOf), saved.data);
  const rules = landings.map((landing) => ({
    ...landing.wallet,
    id: walletIds.get(landing.wallet.name) ?? '',
    rule: balanceRuleOf(landing, former.data, keeps.get(landing.wallet.name)),
  }));
  const unchanged = rules.filter(({ rule }) => rule === 'today').map(({ id }) => id);
  let done = 0;
  onProgress(done, kept.length);
  const stored = await inTurn(inBatches(missingRows), signal, async (batch) => {
    const answer = await importTxns(batch, unchanged);
    if (!answer.error) done += batch.length;
    onProgress(done, kept.length);
    return answer;
  });
  if (stored.error) return stored;
  const imported = stored.data.reduce((sum, count) => sum + count, 0);

  const balanced = await inTurn(
    rules.filter(({ rule }) => rule === 'file'),
    signal,
    ({ id, total, lastDate }) => importSetOpening(id, total, lastDate),
  );
  if (balanced.error) return balanced;
  // Only now: a file that is chosen again after a run that broke off is no newer one.
  const named = await saveImportNames(new Map([...walletIds].map(([name, id]) => [id, name])));
  if (named.error) return named;
  // Another window may have stored some of them meanwhile.
  return succeeded({ imported, skipped: skipped + kept.length - imported, wallets: walletIds.size });
}
