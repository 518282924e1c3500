import { failed, type Outcome, succeeded } from '@/core/outcome';
import { today } from '@/core/today';
import { t } from '@/i18n/text';
import { fetchCategories } from '@/spending/category-requests';
import {
  fetchFormerImports,
  importCategories,
  type ImportCategories,
  type ImportNames,
  importReopen,
  type ImportRow,
  importSetOpening,
  importTxns,
  saveImportNames,
} from '@/spending/import-requests';
import { categoryLabelOf } from '@/spending/labels';
import { nameKey } from '@/spending/name-key';
import type { Category, Wallet } from '@/spending/records';
import { dayOf } from '@/spending/totals';
import { archiveWallet, fetchWallets, saveWallet } from '@/spending/wallet-requests';
import { ownCategories } from '@/spending/wallets';

import { categoryIdFor, categoryIdsByKey, categoryKey, systemKeysOf } from './import-categories';
import { dropExisting, numberCopies, readSavedTxns, savedEntries } from './import-duplicates';
import { buildMoneyLoverPlan, type MlOp, type MlPlan } from './import-plan';
import {
  balanceRuleOf,
  findOutsideWallet,
  isEmptied,
  isSuccessor,
  landingsOf,
  type MlLanding,
} from './import-wallets';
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

/** A wallet that is there takes new entries only when it is not archived. */
async function reopened({ id, archived_at }: Wallet): Promise<Outcome<string>> {
  const { error } = archived_at ? await archiveWallet(id, false) : succeeded();
  return error ? failed(error) : succeeded(id);
}

/** One that was empty stays so on the day it was archived: else the next import would bring back what was moved out. */
async function goOnEmpty({ id, archived_at }: Wallet): Promise<Outcome<string>> {
  const { error } = await importReopen(id, dayOf(archived_at) ?? today());
  return error ? failed(error) : succeeded(id);
}

async function landWallet(landing: MlLanding): Promise<Outcome<string>> {
  if (landing.into) return isEmptied(landing.into) ? goOnEmpty(landing.into) : reopened(landing.into);
  const { name, kind, wallet } = landing;
  return saveWallet({ id: null, name, kind, openingBalance: wallet.opening, formName: `import ${name}` });
}

/** The wallet that stands for all that are not in the file; it counts in no total. */
async function landOutside(name: string, known: Wallet | undefined): Promise<Outcome<string>> {
  if (known) return reopened(known);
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
  former: ImportCategories,
  signal: AbortSignal,
): Promise<Outcome<ReadonlyMap<string, string>>> {
  const ids = await categoryIdsByKey(myCategories, (category) => categoryLabelOf(t, category), former);
  const needed = new Set(ops.map(({ kind, category }) => categoryKey(kind, category ?? '')));
  const missing = plan.categories.filter(({ kind, name }) => {
    const key = categoryKey(kind, name);
    return needed.has(key) && !ids.has(key);
  });
  const made = await inTurn(inBatches(missing), signal, importCategories);
  if (made.error) return made;
  const madeIds = made.data.flat();
  for (const [at, { kind, name }] of missing.entries()) ids.set(categoryKey(kind, name), madeIds[at] ?? '');
  return succeeded(ids);
}

/**
 * What the file calls the wallets that may hold some of it already, by their ids: those it goes into, linked cards of its
 * names, and those that took it before, also when they were archived since or have come back beside newer ones.
 */
function namesInFile(
  places: readonly { name: string; into: Wallet | undefined }[],
  wallets: readonly Wallet[],
  formerNames: ImportNames,
  separate: ImportWish['separate'],
): Map<string, string> {
  const names = new Map(places.flatMap(({ name, into }) => (into ? [[into.id, name] as const] : [])));
  const nameOf = new Map(places.map(({ name }) => [nameKey(name), name]));
  for (const { id, name, archived_at, liability_id } of wallets) {
    const inFile = nameOf.get(nameKey(formerNames.get(id) ?? (archived_at || liability_id ? name : '')));
    const isApart = !archived_at && separate.has(inFile ?? '');
    if (inFile !== undefined && !isApart && !names.has(id)) names.set(id, inFile);
  }
  return names;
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

  const landings = landingsOf(plan.wallets, myWallets, separate, formerNames, myArchived);
  const places = landings.map((landing) => ({
    name: landing.wallet.name,
    into: landing.into ?? undefined,
    land: () => landWallet(landing),
  }));
  if (plan.usesOutside) {
    const into = await findOutsideWallet(myWallets, formerNames, myArchived);
    places.push({ name: outside, into, land: () => landOutside(outside, into) });
  }

  const names = namesInFile(places, [...myArchived, ...myWallets], formerNames, separate);
  const saved = names.size > 0 ? await readSavedTxns(plan.ops.map(({ date }) => date)) : succeeded([]);
  if (saved.error) return saved;
  const { kept, skipped } = dropExisting(plan.ops, savedEntries(saved.data, names, outside), outside);

  // An archived wallet stays so for what stands in it, and none is made for transfers that are there already.
  const filled = new Set(kept.flatMap(({ wallet, toWallet }) => [wallet, toWallet]));
  const used = places.filter(
    ({ name, into }) => filled.has(name) || (into ? !into.archived_at : name !== outside),
  );
  const landed = await inTurn(used, signal, ({ land }) => land());
  if (landed.error) return landed;
  const walletIds = new Map(used.map(({ name }, at) => [name, landed.data[at] ?? '']));
  const categoryIds = await landCategories(plan, kept, myCategories, former.data.categories, signal);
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
  const rules = landings.flatMap((landing) => {
    const id = walletIds.get(landing.wallet.name);
    const rule = balanceRuleOf(landing, former.data, keeps.get(landing.wallet.name));
    return id === undefined ? [] : [{ ...landing.wallet, id, rule }];
  });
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
  const took = used.filter(
    ({ name, into }) => !into || filled.has(name) || !isSuccessor(name, into, formerNames),
  );
  const keys = plan.categories.map(({ kind, name }) => categoryKey(kind, name));
  const named = await saveImportNames(
    new Map(took.map(({ name }) => [walletIds.get(name) ?? '', name])),
    new Map(keys.map((key) => [key, categoryIds.data.get(key) ?? ''])),
  );
  if (named.error) return named;
  // Another window may have stored some of them meanwhile.
  return succeeded({ imported, skipped: skipped + kept.length - imported, wallets: walletIds.size });
}
