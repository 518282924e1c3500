import { rememberEach } from '@/core/remember';
import { foldForSearch, spokenName } from '@/core/search';
import { isPayLater } from '@/spending/cards';
import type { Wallet } from '@/spending/records';

import { everyWord, heardFor, type Hearing, placeOf } from './sentence-hearing';
import { isFund } from './sentence-moves';
import { blot, type Found, plainWord, type Word, wordSet } from './sentence-typed';
import {
  QUICK_ACCOUNT_WORDS,
  QUICK_BANKS,
  QUICK_CONNECTORS,
  QUICK_SHARE_WORDS,
  QUICK_WALLET_WORDS,
} from './sentence-words';

// What people call their wallets.

/** Of two wallets of one name the person's own is meant. */
export type QuickWallet = Pick<Wallet, 'id' | 'name'> &
  Partial<Pick<Wallet, 'my_role' | 'kind' | 'exclude_from_total'>>;

export type NamedWallet = Found &
  Pick<QuickWallet, 'id' | 'kind' | 'exclude_from_total'> & {
    /** The word before its name, "ví", "my" and the like passed over. */
    lead: string;
    /** It is called by its bank or its kind. */
    isNickname?: boolean;
  };

const connectors = wordSet(QUICK_CONNECTORS);
const shareWords = wordSet(QUICK_SHARE_WORDS);

export const isConnector = (typed: string) => connectors.has(plainWord(typed).toLowerCase());

const passedOver = wordSet(QUICK_WALLET_WORDS);

const partsOfDay = wordSet(['hôm', 'bữa', 'sáng', 'trưa', 'chiều', 'tối', 'đêm']);

function wordBefore(words: readonly Word[], at: number): string {
  const before = words.filter((word) => word.at < at).map(({ typed }) => plainWord(typed).toLowerCase());
  const [last = '', former = ''] = before.filter((word) => !passedOver.has(word)).reverse();
  // "Hôm qua" leads to no wallet.
  return last === 'qua' && partsOfDay.has(former) ? '' : last;
}

const isOthers = ({ my_role: role = 'owner' }: QuickWallet) => role !== 'owner';

const fullName = ({ name }: QuickWallet) => foldForSearch(spokenName(name));
/** People say "tiền mặt" and "MoMo" of "Ví tiền mặt" and "Ví MoMo", but "nhà" is no "Ví nhà". */
const shortName = (wallet: QuickWallet) =>
  fullName(wallet).replace(wallet.kind === 'ewallet' ? /^vi (?=.)/ : /^vi (?=tien mat$)/, '');

const cashNames = ['tiền mặt', 'tm', 'cash'];
const cardNames = ['thẻ tín dụng', 'credit card'];
const kindNames: Partial<Record<Wallet['kind'], readonly string[]>> = {
  cash: cashNames,
  credit_card: cardNames,
};
/** Heard beside the names of wallets. */
const kindWords = [...Object.values(kindNames).flat(), 'quẹt thẻ', 'cà thẻ'];

/** What is drawn from these goes to a bank as often as into the purse. */
const ewalletNames = /\b(?:momo|zalo ?pay|paypal|venmo)\b/;

/** The banks in the name of a wallet, each by all that it is called. */
const banksIn = rememberEach((name) =>
  QUICK_BANKS.filter((called) => called.some((each) => placeOf(name, each) >= 0)),
);

/**
 * A new wallet is one of cash until somebody says otherwise, which many forget for "Vietcombank", "MoMo" and "Tiết kiệm".
 * Cash is drawn from these all the same, and never into them. And a credit card that came from another app is kept as a bank
 * account.
 */
export function ofItsKind(wallet: QuickWallet): QuickWallet {
  const name = fullName(wallet);
  const isCalled = (names: readonly string[]) =>
    names.some((each) => placeOf(name, foldForSearch(each)) >= 0);
  if (wallet.kind === 'bank' && isCalled(cardNames)) return { ...wallet, kind: 'credit_card' };
  const isAccount =
    wallet.kind === 'cash' && (banksIn(name).length > 0 || isFund.test(name)) && !isCalled(cashNames);
  return isAccount ? { ...wallet, kind: ewalletNames.test(name) ? 'ewallet' : 'bank' } : wallet;
}

const expectant = QUICK_CONNECTORS.map(foldForSearch).join('|');
/**
 * "Quẹt thẻ visa", "from checking", "200k visa", "visa 200k ăn trưa", "visa card" and "checking to savings" tell where
 * money was, "paid visa 200" and "visa bill" where it goes, "làm visa" and "visa 200k đi Nhật" neither.
 */
const accountNames = QUICK_ACCOUNT_WORDS.map(
  (word) =>
    [
      word,
      new RegExp(
        String.raw`\b(?:(?:quet |ca )?(?:the |my )|quet )${word}\b(?: card\b)?|\b${word} card\b|(?<=\b(?:${expectant}) |\d\S* )${word}\b|^${word}\b(?= \d\S* (?!(?:di|for|to)\b)[a-z])|\b${word}\b(?= (?:\d\S* )?to (?:my )?savings\b)|(?<=\b(?:pay|paid|pay off|paid off|tra) )${word}\b(?= \d|$)|\b${word}\b(?= (?:bill|payment)\b)`,
      ),
    ] as const,
);

/** "Vietcombank (lương)" is also "Vietcombank lương" and "VCB lương". */
function spellingsOf(wallet: QuickWallet): readonly string[] {
  const name = fullName(wallet)
    .replace(/[^\p{L}\p{M}\p{N}]+/gu, ' ')
    .trim();
  const byBank = banksIn(name).flatMap((called) => {
    const bank = called.find((each) => each !== name && placeOf(name, each) >= 0);
    return bank ? called.map((other) => name.replace(bank, other)) : [];
  });
  return [name, ...byBank];
}

/** Credit cards of one bank are told apart by their last digits: "visa 8821" is "Chase Visa 8821". */
function numberedNames(wallet: QuickWallet): readonly string[] {
  const [number = '', ...words] = fullName(wallet).split(' ').reverse();
  return wallet.kind === 'credit_card' && /^\d{4}$/.test(number)
    ? words.map((word) => `${word} ${number}`)
    : [];
}

/** The last word of "quy lop 3a" and "class fund 2027" */
const numbered = /(?<=\S \S+) \S*\d\S*$/;

/**
 * What a sentence may call a wallet by: "vcb" for "Vietcombank", "chase" for "Chase checking", "credit card" for whichever it
 * is, "chase credit card" in one; a partner's has none.
 */
function nicknamesIn(sentence: string, wallet: QuickWallet): readonly string[] {
  const name = fullName(wallet);
  if (isOthers(wallet)) return [];
  // "Quỹ lớp 3A" is "quỹ lớp"; but "Quỹ 2" and "Savings 2027" are no "quỹ" and no "savings".
  if (isFund.test(name)) return numbered.test(name) ? [name.replace(numbered, '')] : [];
  if (wallet.exclude_from_total) return [];
  const banks = banksIn(name).flat();
  const accounts = accountNames.flatMap(([word, said]) =>
    placeOf(name, word) >= 0 ? (said.exec(sentence) ?? []) : [],
  );
  const kinds = [...accounts, ...((wallet.kind && kindNames[wallet.kind]) ?? []).map(foldForSearch)];
  const both = banks.flatMap((bank) => kinds.flatMap((kind) => [`${kind} ${bank}`, `${bank} ${kind}`]));
  return [...both, ...banks, ...kinds];
}

/** "VCB" is the account "Vietcombank" and not the card "Vietcombank Visa"; but "thẻ VCB" may be either. */
const isBankItself = (wallet: QuickWallet, name: string, sentence: string) =>
  QUICK_BANKS.some((called) => called.includes(name) && called.includes(fullName(wallet))) &&
  !/\b(?:the|card|visa|tin dung)\b/.test(sentence);

/** Beside the name of a bank, for which the line stands; "trả nợ tín dụng VCB" and "120 to HSBC credit card" pay the card off. */
const creditBeside =
  /(?<!\btra no )\b(?:tin dung|credit)(?: card)? \||(?<!\bto (?:my |the )?)\| (?:the )?(?:tin dung|credit)\b/;
/** No credit card sends money: "ck từ thẻ VCB". */
const cardBeside = /^(?!.*\b(?:ck|chuyen)\b).*(?:(?<!\b(?:at|from|in|of|on|to|with) )\bthe \||\| card\b)/;

/**
 * What pays where an account is called like its bank, "Barclays" or "VCB": "Barclays credit card" is the bank's card all the
 * same, and "thẻ VCB" may be either, which is null.
 */
export function payerCalled(
  named: NamedWallet,
  hear: Hearing,
  wallets: readonly QuickWallet[],
): Pick<QuickWallet, 'id'> | null {
  const { at, match, kind } = named;
  const bank = QUICK_BANKS.find((called) => called.includes(match));
  if (!bank || kind === 'credit_card') return named;
  const [card, otherCard] = wallets.filter(
    (wallet) =>
      wallet.kind === 'credit_card' && !isOthers(wallet) && banksIn(fullName(wallet)).includes(bank),
  );
  const whole = hear(everyWord);
  const beside = `${whole.slice(0, at)}|${whole.slice(at + match.length)}`;
  // "Paid Barclays credit card 120 from Barclays" names the account, too.
  if (!card || placeOf(beside, match) >= 0) return named;
  if (creditBeside.test(beside)) return otherCard ? null : card;
  return cardBeside.test(beside) ? null : named;
}

/**
 * "Cash back 12" and "cash machine 50" name no purse, and "tiền mặt bằng 15tr" is the rent of a shop; but "tiền mặt bằng thẻ"
 * was drawn.
 */
const notCash = /\bcash (?:back|machine|point)\b|\bmat bang(?= \d| thang|$)/g;

/** All wallets that are named, in their order. "MoMo savings" does not name a wallet "MoMo" too. */
export function namedIn(
  words: readonly Word[],
  hear: Hearing,
  wallets: readonly QuickWallet[],
): NamedWallet[] {
  const found: NamedWallet[] = [];
  const isOwn = ({ my_role: role }: QuickWallet) => Number(role === 'owner');
  const whole = hear(everyWord);
  const byLength = [...wallets].sort(
    (a, b) => fullName(b).length - fullName(a).length || isOwn(b) - isOwn(a) || a.name.length - b.name.length,
  );
  const isFound = ({ id }: QuickWallet) => found.some((other) => other.id === id);
  const nicknames = new Map(wallets.map((wallet) => [wallet, nicknamesIn(whole, wallet)]));
  /** None that another wallet has, too, unless that is a card which is named already, and this is none. */
  const isOnlyOf = (wallet: QuickWallet, name: string) =>
    wallets.every(
      (each) =>
        each === wallet ||
        !nicknames.get(each)?.includes(name) ||
        (each.kind === 'credit_card' && wallet.kind !== 'credit_card' && isFound(each)),
    );
  const nickname = (wallet: QuickWallet) => {
    const left = blot(whole, found);
    const isIts = (name: string) =>
      placeOf(left, name) >= 0 && (isBankItself(wallet, name, left) || isOnlyOf(wallet, name));
    return nicknames.get(wallet)?.find(isIts) ?? '';
  };
  const likeName = (wallet: QuickWallet) =>
    [...spellingsOf(wallet), ...numberedNames(wallet)].find((name) => placeOf(whole, name) >= 0) ?? '';
  const told = [...whole.matchAll(notCash)].map(({ 0: match, index: at }) => ({ match, at }));
  // In "paid credit card 500 from chase" the card is found first, which leaves "chase" to the account.
  for (const called of [fullName, shortName, likeName, nickname, nickname])
    for (const wallet of byLength.filter((each) => !isFound(each))) {
      const { id, name, exclude_from_total } = wallet;
      // Owed like on a card, though nobody calls it one.
      const kind = isPayLater(name) ? 'credit_card' : wallet.kind;
      const match = called(wallet);
      const others = [...found, ...told.filter((other) => !match.includes(other.match))];
      const at =
        match && whole.includes(match) ? placeOf(blot(heardFor(name, hear, kindWords), others), match) : -1;
      if (at < 0) continue;
      const lead = wordBefore(words, at);
      // "Mua cổ phiếu VCB" is paid from anywhere.
      if (!shareWords.has(lead))
        found.push({ id, kind, exclude_from_total, match, at, lead, isNickname: called === nickname });
    }
  return found.sort((a, b) => a.at - b.at);
}
