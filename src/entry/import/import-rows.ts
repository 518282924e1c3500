import { failed, type Outcome, succeeded } from '@/core/outcome';
import { inParts } from '@/core/paging';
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
import { buildMoneyLoverPlan, type MlOp, type MlPlan, type MlPlanWallet } from './import-plan';
import {
  type BalanceRule,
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
  const made = await inTurn(inParts(missing, BATCH), signal, importCategories);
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

/** The person's own wallets and categories, and what earlier imports have left. */
async function readOwn(me: string) {
  const [lists, categories, former] = await Promise.all([
    fetchWallets(me),
    fetchCategories(),
    fetchFormerImports(),
  ]);
  if (lists.error) return lists;
  if (former.error) return former;
  if (categories.error) return categories;
  const isMine = ({ owner_id }: Wallet) => owner_id === me;
  return succeeded({
    wallets: lists.data.wallets.filter(isMine),
    archived: lists.data.archived.filter(isMine),
    categories: ownCategories(categories.data, me),
    former: former.data,
  });
}

type Ids = ReadonlyMap<string, string>;

/** An entry of the file as the ledger has it, given the ids of wallets by name and of categories by key. */
const rowOf = (op: MlOp, wallets: Ids, categories: Ids): Omit<ImportRow, 'copy'> => ({
  wallet_id: wallets.get(op.wallet) ?? '',
  to_wallet_id: wallets.get(op.toWallet ?? '') ?? null,
  kind: op.kind,
  amount: op.amount,
  category_id: categoryIdFor(op, categories),
  note: op.note,
  occurred_on: op.date,
  tags: op.tags,
});

/** Stores the entries and then what the wallets hold, each by its rule. Gives how many entries were new. */
async function store(
  rows: readonly ImportRow[],
  wallets: readonly (MlPlanWallet & { id: string; rule: BalanceRule })[],
  signal: AbortSignal,
  onProgress: Progress,
): Promise<Outcome<number>> {
  const ruledBy = (wanted: BalanceRule) => wallets.filter(({ rule }) => rule === wanted);
  const unchanged = ruledBy('today').map(({ id }) => id);
  let done = 0;
  onProgress(done, rows.length);
  const stored = await inTurn(inParts(rows, BATCH), signal, async (batch) => {
    const answer = await importTxns(batch, unchanged);
    if (!answer.error) done += batch.length;
    onProgress(done, rows.length);
    return answer;
  });
  if (stored.error) return stored;
  const balanced = await inTurn(ruledBy('file'), signal, ({ id, total, lastDate }) =>
    importSetOpening(id, total, lastDate),
  );
  if (balanced.error) return balanced;
  return succeeded(stored.data.reduce((sum, count) => sum + count, 0));
}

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
  const own = await readOwn(me);
  if (own.error) return own;
  const { wallets, archived, categories, former } = own.data;
  const outside = t('flow.import.outsideWallet');
  const formerNames = former.names;
  const plan = buildMoneyLoverPlan(rows, outside, systemKeysOf(categories));

  const landings = landingsOf(plan.wallets, wallets, separate, formerNames, archived);
  const outsideInto = await findOutsideWallet(wallets, formerNames, archived);
  const places = [
    ...landings.map((landing) => ({
      name: landing.wallet.name,
      into: landing.into ?? undefined,
      land: () => landWallet(landing),
    })),
    { name: outside, into: outsideInto, land: () => landOutside(outside, outsideInto) },
  ];

  const names = namesInFile(places, [...archived, ...wallets], formerNames, separate);
  const saved = names.size > 0 ? await readSavedTxns(plan.ops.map(({ date }) => date)) : succeeded([]);
  if (saved.error) return saved;
  const { kept, skipped } = dropExisting(plan.ops, savedEntries(saved.data, names, outside), outside);

  // An archived wallet stays so for what stands in it, and none is made for transfers that are there already.
  const filled = new Set(kept.flatMap(({ wallet, toWallet }) => [wallet, toWallet]));
  const used = places.filter(({ name, into }) => {
    if (filled.has(name)) return true;
    return name === outside ? plan.usesOutside && into && !into.archived_at : !into?.archived_at;
  });
  const landed = await inTurn(used, signal, ({ land }) => land());
  if (landed.error) return landed;
  const walletIds = new Map(used.map(({ name }, at) => [name, landed.data[at] ?? '']));
  const categoryIds = await landCategories(plan, kept, categories, former.categories, signal);
  if (categoryIds.error) return categoryIds;

  const missing = numberCopies(
    kept.map((op) => rowOf(op, walletIds, categoryIds.data)),
    saved.data,
  );
  const rules = landings.flatMap((landing) => {
    const id = walletIds.get(landing.wallet.name);
    const rule = balanceRuleOf(landing, former, keeps.get(landing.wallet.name));
    return id === undefined ? [] : [{ ...landing.wallet, id, rule }];
  });
  const imported = await store(missing, rules, signal, onProgress);
  if (imported.error) return imported;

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
  return succeeded({
    imported: imported.data,
    // Another window may have stored some of them meanwhile.
    skipped: skipped + missing.length - imported.data,
    wallets: walletIds.size,
  });
}
