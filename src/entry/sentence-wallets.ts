import { foldForSearch } from '@/core/search';

import { everyWord, type Hearing, listenFor, placeOf } from './sentence-hearing';
import { isBanked, isFund, isKeptIn, isPaidBackBy, isSaving, reachedAmong } from './sentence-moves';
import { placesOf, type Word, without, wordSet } from './sentence-typed';
import {
  QUICK_SOURCE_WORDS,
  QUICK_TOP_UP_WORDS,
  QUICK_TRANSFER_WORDS,
  QUICK_WALLET_WORDS,
} from './sentence-words';
import { isConnector, type NamedWallet, namedIn, type QuickWallet } from './wallet-names';

// Which of the wallets in a sentence are meant, which of them pays, and which one the money reaches.

const transferWordIn = listenFor(QUICK_TRANSFER_WORDS);
const movedIn = listenFor(['chuyển']);
const topUpIn = listenFor(QUICK_TOP_UP_WORDS);
const feeIn = listenFor(['phí rút', 'phí chuyển', 'phí nạp', 'atm fee', 'transfer fee', 'withdrawal fee']);

const sourceWords = wordSet(QUICK_SOURCE_WORDS);

/** Whether the name of a wallet for money set aside only tells what was paid or received: "học phí 5tr", not "quỹ học phí". */
export function isPurpose(wallet: NamedWallet, hear: Hearing) {
  const { exclude_from_total: isSetAside, kind, lead, match } = wallet;
  const whole = hear(everyWord);
  const isCalledFund =
    isFund.test(match) || [`quy ${match}`, `${match} fund`].some((called) => placeOf(whole, called) >= 0);
  const isNamed = isCalledFund || isConnector(lead) || isKeptIn(whole, wallet);
  return Boolean(isSetAside) && kind !== 'credit_card' && !isNamed;
}

/**
 * The wallets in the order in which they are named. "Học phí 5tr MoMo" is paid by MoMo, though money for it is set aside in a
 * wallet of that name; "góp quỹ học phí 5tr từ MoMo" goes there.
 */
export function walletsIn(
  words: readonly Word[],
  hear: Hearing,
  wallets: readonly QuickWallet[],
): NamedWallet[] {
  const all = namedIn(words, hear, wallets);
  if (isLed(hear(everyWord), all)) return all;
  // Who has a "Tiết kiệm", too, says "tiết kiệm 1tr cho quỹ Tết".
  const isDone = (wallet: NamedWallet) =>
    isSaving(wallet) && all.some((other) => other.at > wallet.at && isKeptIn(wallet.match, other));
  const named = movedIn(hear) < 0 ? all.filter((wallet) => !isDone(wallet)) : all;
  // "Chuyển khoản" is a way to pay.
  const banked = placesOf(words, ({ folded }, _, next) => folded === 'chuyen' && next?.folded === 'khoan');
  if (transferWordIn(without(hear, banked)) >= 0) return named;
  const meant = named.filter((wallet) => !isPurpose(wallet, hear));
  return meant.length > 0 ? meant : named;
}

/** Those that are said to pay. "Trả qua MoMo" is paid from there, "chuyển Vietcombank qua MoMo" arrives there. */
export function payersAmong(named: readonly NamedWallet[], hear: Hearing): NamedWallet[] {
  const moved = named.length > 1 && movedIn(hear) >= 0;
  return named.filter(({ lead }) => sourceWords.has(lead) && !(moved && lead === 'qua'));
}

/**
 * The first wallet named, unless it merely occurs ("tiền mặt") or holds money set aside, and another one is said to pay
 * ("bằng MoMo").
 */
function sourceOf([first]: readonly NamedWallet[], [payer]: readonly NamedWallet[]): NamedWallet | undefined {
  return first && isConnector(first.lead) && !first.exclude_from_total ? first : (payer ?? first);
}

/** "Into checking" and "in checking", but "top up Monzo 50 in cash" is paid with it. */
const isLedInto = ({ lead, kind }: NamedWallet) =>
  /^(?:vao|into)$/.test(foldForSearch(lead)) || (lead === 'in' && kind !== 'cash');

/** In "nạp MoMo 200k từ tiền mặt", "nạp 200k tiền mặt vào MoMo" and "put 200 cash in MoMo" it is MoMo. */
function toppedUp(
  named: readonly NamedWallet[],
  payers: readonly NamedWallet[],
  topUp: number,
): NamedWallet | undefined {
  if (topUp < 0 || named.length < 2) return undefined;
  return named.find(isLedInto) ?? named.find((wallet) => wallet.at > topUp && !payers.includes(wallet));
}

const leading = new RegExp(
  String.raw`^ (?:sang|vao|ve|to|into|->|→) (?:(?:${QUICK_WALLET_WORDS.map(foldForSearch).join('|')}) )*$`,
);

/** "MoMo sang Vietcombank", "Monzo to savings" */
function isLed(sentence: string, [first, second]: readonly NamedWallet[]): boolean {
  return (
    first !== undefined &&
    second !== undefined &&
    leading.test(sentence.slice(first.at + first.match.length, second.at))
  );
}

/** The wallet that money leaves and, in a transfer between two that are named, the one that it reaches. */
export function sidesOf(
  named: readonly NamedWallet[],
  payers: readonly NamedWallet[],
  { hear, note }: { hear: Hearing; note: string },
): { from?: NamedWallet | undefined; to?: NamedWallet | undefined } {
  const reached = named.length > 1 ? reachedAmong(note, named) : undefined;
  const banked = named.find((wallet) => isBanked(note, wallet));
  const account = banked && named.find((wallet) => wallet !== banked);
  const target = toppedUp(named, payers, topUpIn(hear)) ?? account ?? reached;
  const from = target ? [...payers, ...named].find((wallet) => wallet !== target) : sourceOf(named, payers);
  const moves =
    feeIn(hear) < 0 &&
    ((account ?? reached) !== undefined ||
      transferWordIn(hear) >= 0 ||
      isLed(hear(everyWord), named) ||
      named.some((wallet) => isPaidBackBy(note, wallet)));
  return { from, to: moves ? (target ?? named.find((wallet) => wallet !== from)) : undefined };
}

/**
 * Source and target of a transfer that names one wallet: who has one other means that, too, and who has none got the money
 * from somewhere. What is drawn from a bank account ends in the `purse`; savings may also go to another account.
 */
export function endsAt(
  { id, kind, exclude_from_total: isSetAside, match }: NamedWallet,
  isTarget: boolean,
  [first, second]: readonly QuickWallet[],
  purse?: QuickWallet,
) {
  if (!first) return null;
  const isAccount = kind === 'bank' && !isSetAside && !isFund.test(match);
  const other = (second ? !isTarget && isAccount && purse?.id : first.id) || null;
  return isTarget ? [other, id] : [id, other];
}
