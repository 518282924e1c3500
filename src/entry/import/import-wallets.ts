import { nameKey } from '@/spending/name-key';
import type { Wallet, WalletKind } from '@/spending/records';

import { textsOfEveryLanguage } from './every-language';
import { LONGEST_NAME, type MlPlanWallet } from './import-plan';

/**
 * The wallet that a name means, of the person's own active ones. A card that is linked to a debt is left
 * out: its balance belongs to the wealth ledger.
 */
export function sameNameWallet(name: string, wallets: readonly Wallet[]): Wallet | undefined {
  return wallets.find((wallet) => !wallet.liability_id && nameKey(wallet.name) === nameKey(name));
}

const electronic = /momo|zalo|vnpay|paypal|viettel ?money|shopee ?pay|grab ?pay|apple ?pay/;
const cash = /cash|tiền mặt|tien mat|ví tiền|wallet$/;

export function guessWalletKind(name: string): WalletKind {
  const key = nameKey(name);
  if (electronic.test(key)) return 'ewallet';
  return cash.test(key) ? 'cash' : 'bank';
}

/** The name itself, or the first free one of "Cash (Money Lover)", "Cash (Money Lover) 2" … */
export function freeWalletName(name: string, taken: ReadonlySet<string>): string {
  let free = name;
  for (let count = 1; taken.has(nameKey(free)); count += 1) {
    const ending = count === 1 ? ' (Money Lover)' : ` (Money Lover) ${count}`;
    free = `${name.slice(0, LONGEST_NAME - ending.length).trim()}${ending}`;
  }
  return free;
}

/** Where a wallet of the file goes: into one that is there, or into a new one. */
export type MlLanding = { wallet: MlPlanWallet } & (
  { into: Wallet } | { into: null; name: string; kind: WalletKind }
);

/**
 * `separate` holds the names that the person keeps apart from the wallets they have; the others are merged
 * with the wallet of the same name.
 */
export function landingsOf(
  wallets: readonly MlPlanWallet[],
  myWallets: readonly Wallet[],
  separate: ReadonlySet<string>,
): MlLanding[] {
  const taken = new Set(myWallets.map(({ name }) => nameKey(name)));
  const isNew = ({ name }: MlPlanWallet) => !taken.has(nameKey(name));
  // A name made up for one wallet must not take that of a later one.
  const names = new Set([...taken, ...wallets.filter(isNew).map(({ name }) => nameKey(name))]);

  /** What an earlier import made beside a wallet that it kept apart; another wallet of the file must not fill it too. */
  function madeBeside({ name }: MlPlanWallet): Wallet | undefined {
    const beside = freeWalletName(name, new Set([nameKey(name)]));
    const isInFile = wallets.some((wallet) => nameKey(wallet.name) === nameKey(beside));
    return isInFile ? undefined : sameNameWallet(beside, myWallets);
  }

  function existing(wallet: MlPlanWallet): Wallet | undefined {
    if (isNew(wallet)) return undefined;
    const merged = separate.has(wallet.name) ? undefined : sameNameWallet(wallet.name, myWallets);
    return madeBeside(wallet) ?? merged;
  }

  return wallets.map((wallet) => {
    const into = existing(wallet);
    if (into) return { wallet, into };
    const name = isNew(wallet) ? wallet.name : freeWalletName(wallet.name, names);
    names.add(nameKey(name));
    return { wallet, into: null, name, kind: guessWalletKind(wallet.name) };
  });
}

/** An earlier import may have made the outside wallet while the app spoke another language. */
export async function findOutsideWallet(myWallets: readonly Wallet[]): Promise<Wallet | undefined> {
  const textsOf = await textsOfEveryLanguage();
  return textsOf('flow.import.outsideWallet')
    .map((name) => sameNameWallet(name, myWallets))
    .find(Boolean);
}
