import { addDays } from '@/core/calendar';
import type { FormerImports, ImportNames } from '@/spending/import-requests';
import { freeName, nameKey } from '@/spending/name-key';
import type { Wallet, WalletKind } from '@/spending/records';
import { dayOf, existedOn } from '@/spending/totals';

import { textsOfEveryLanguage } from './every-language';
import { LONGEST_NAME, type MlPlanWallet } from './import-plan';

/**
 * The wallet that a name means, of the person's own active ones. A card that is linked to a debt is left
 * out: its balance belongs to the wealth ledger.
 */
export function sameNameWallet(name: string, wallets: readonly Wallet[]): Wallet | undefined {
  return wallets.find((wallet) => !wallet.liability_id && nameKey(wallet.name) === nameKey(name));
}

/** The wallet that took this one of a file the last time, whatever it is called now. */
export function takerOf(name: string, wallets: readonly Wallet[], names: ImportNames): Wallet | undefined {
  return wallets.findLast(
    ({ id, liability_id }) => !liability_id && nameKey(names.get(id) ?? '') === nameKey(name),
  );
}

const electronic = /momo|zalo|vnpay|paypal|viettel ?money|shopee ?pay|grab ?pay|apple ?pay/;
const cash = /cash|tiền mặt|tien mat|ví tiền|wallet$/;

export function guessWalletKind(name: string): WalletKind {
  const key = nameKey(name);
  if (electronic.test(key)) return 'ewallet';
  return cash.test(key) ? 'cash' : 'bank';
}

/** The name itself, or the first free one of "Cash (Money Lover)", "Cash (Money Lover) 2" … */
const freeWalletName = (name: string, taken: ReadonlySet<string>) =>
  freeName(name, taken, LONGEST_NAME, (attempt) => ` (Money Lover)${attempt === 1 ? '' : ` ${attempt}`}`);

/**
 * Where a wallet of the file goes: into one that is there, or into a new one. An archived one comes back when the file has
 * new entries for it: beside a new one it would hold the same money.
 */
export type MlLanding = {
  wallet: MlPlanWallet;
  /** The one of the same name, which the person may keep apart. */
  same: Wallet | undefined;
} & ({ into: Wallet } | { into: null; name: string; kind: WalletKind });

/**
 * `separate` holds the names that the person keeps apart from the wallets they have; the others are merged
 * with the wallet of the same name.
 */
export function landingsOf(
  wallets: readonly MlPlanWallet[],
  myWallets: readonly Wallet[],
  separate: ReadonlySet<string>,
  names: ImportNames = new Map(),
  archived: readonly Wallet[] = [],
): MlLanding[] {
  const taken = new Set(myWallets.map(({ name }) => nameKey(name)));
  const isNew = ({ name }: MlPlanWallet) => !taken.has(nameKey(name));
  // A name made up for one wallet must not take that of a later one.
  const usedNames = new Set([...taken, ...wallets.filter(isNew).map(({ name }) => nameKey(name))]);
  const takers = wallets.map(({ name }) => takerOf(name, myWallets, names));
  const others = myWallets.filter((wallet) => !takers.includes(wallet));

  /** What an earlier import made beside a wallet that it kept apart; another wallet of the file must not fill it too. */
  function madeBeside({ name }: MlPlanWallet): Wallet | undefined {
    const beside = freeWalletName(name, new Set([nameKey(name)]));
    const isInFile = wallets.some((wallet) => nameKey(wallet.name) === nameKey(beside));
    return isInFile ? undefined : sameNameWallet(beside, others);
  }

  return wallets.map((wallet, at) => {
    const taker = takers[at];
    const same = sameNameWallet(wallet.name, taker ? [taker, ...others] : others);
    const apart = separate.has(wallet.name);
    const renamed = taker === same ? undefined : taker;
    const beside = isNew(wallet) ? undefined : madeBeside(wallet);
    const into = renamed ?? beside ?? (apart ? undefined : same) ?? takerOf(wallet.name, archived, names);
    if (into) return { wallet, same, into };
    const name = isNew(wallet) ? wallet.name : freeWalletName(wallet.name, usedNames);
    usedNames.add(nameKey(name));
    return { wallet, same, into: null, name, kind: guessWalletKind(wallet.name) };
  });
}

/** The person's wallets that stay as they are while others are made: the file may have one of them under another name. */
export function unmetWallets(
  landings: readonly MlLanding[],
  myWallets: readonly Wallet[],
  names: ImportNames,
): Wallet[] {
  if (landings.every(({ same, into }) => same ?? into)) return [];
  const met = new Set(landings.flatMap(({ same, into }) => [same?.id, into?.id]));
  return myWallets.filter(({ id, liability_id }) => !liability_id && !names.has(id) && !met.has(id));
}

/**
 * What a wallet holds after an import: what the file adds up to, what it holds today, or that changed by the new entries,
 * when an earlier import has brought the others. What comes in of the time before somebody said what it held is in it.
 */
export type BalanceRule = 'file' | 'today' | 'goesOn';

/**
 * Whether the wallet has a starting balance of which the file knows nothing: it names none, or ends before somebody made
 * the wallet. What an import made begins as the file does.
 */
function startsOtherwise({ opening, lastDate }: MlPlanWallet, into: Wallet, names: ImportNames): boolean {
  if (into.opening_balance === 0 || opening === 0) return into.opening_balance !== 0;
  const isImported = names.has(into.id) || into.opening_balance === opening;
  return !isImported && !existedOn(into.created_at, lastDate);
}

/** Whether the last thing said of what a wallet held is what it was made with, and a first file goes on from there. */
const isOutdated = ({ lastDate }: MlPlanWallet, into: Wallet, known: string) =>
  !existedOn(into.created_at, known) && addDays(known, 1) < lastDate;

/** Whether an earlier import filled another wallet, which is archived by now, and the person has made this one since. */
export const isSuccessor = (name: string, into: Wallet, names: ImportNames) =>
  !names.has(into.id) && [...names.values()].some((former) => nameKey(former) === nameKey(name));

/** Whether nothing was left in a wallet that is archived. */
export const isEmptied = ({ archived_at, balance }: Wallet) => Boolean(archived_at) && balance === 0;

/** Until when entries are in what a wallet is known to hold. */
export function saidUntil(into: Wallet, said: FormerImports['said']): string | undefined {
  const emptied = isEmptied(into) ? dayOf(into.archived_at) : null;
  return emptied ? addDays(emptied, -1) : said.get(into.id);
}

/**
 * The file knows best, unless somebody has said what the wallet held, or emptied it before they archived it, or the file knows
 * nothing of the starting balance that the wallet has, or of the wallet itself. After an earlier import it also lacks what came
 * before its own beginning, and what was recorded here. `keeps` is what the person chose, if they did.
 */
export function balanceRuleOf(
  { wallet, into }: MlLanding,
  { names, since, own, said }: Omit<FormerImports, 'categories'>,
  keeps?: boolean,
): BalanceRule {
  if (!into) return 'file';
  const [former, known] = [since.get(into.id), said.get(into.id)];
  const isBegun = former !== undefined && wallet.since !== null && former <= wallet.since;
  // The former file may have begun without one.
  const tellsStart = wallet.opening !== 0 && into.opening_balance === 0;
  const recorded = own.get(into.id);
  const lacksSome = recorded !== undefined && recorded <= wallet.lastDate && !tellsStart;
  const isNewer = isBegun && (former < wallet.firstDate || lacksSome);
  const isOther = startsOtherwise(wallet, into, names) || isSuccessor(wallet.name, into, names);
  const isSaid = known !== undefined && (former !== undefined || !isOutdated(wallet, into, known));
  const isKept = keeps ?? (isSaid || isNewer || isOther || isEmptied(into));
  if (!isKept) return 'file';
  // A first file that ends on the day on which somebody said it brings nothing new.
  const goesOn = known
    ? (former === undefined ? addDays(known, 1) : known) < wallet.lastDate
    : isBegun || isEmptied(into);
  return goesOn ? 'goesOn' : 'today';
}

/** An earlier import may have made the outside wallet while the app spoke another language. */
export async function findOutsideWallet(
  myWallets: readonly Wallet[],
  names: ImportNames = new Map(),
  archived: readonly Wallet[] = [],
): Promise<Wallet | undefined> {
  const textsOf = await textsOfEveryLanguage();
  const texts = textsOf('flow.import.outsideWallet');
  return [
    ...texts.map((name) => takerOf(name, myWallets, names) ?? sameNameWallet(name, myWallets)),
    ...texts.map((name) => takerOf(name, archived, names)),
  ].find(Boolean);
}
