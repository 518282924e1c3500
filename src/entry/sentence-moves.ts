import { foldForSearch } from '@/core/search';

import { wordSet } from './sentence-typed';
import type { NamedWallet, QuickWallet } from './wallet-names';

// Which wallet money reaches that only changes its place. A note is what was said beside amount, date and wallets, a lead
// the word before a wallet.

// Savings that are settled ("tất toán") or mature ("đáo hạn") and a piggy bank that is broken ("đập") are withdrawn, a card is
// paid off.
const settled = 'tat toan|dao han';
const machine = 'atm|cash ?(?:machine|point)';
const withdrawn = [
  `rut|(?<!xe )dap|${settled}|withdraw|withdrew|withdrawal|(?:took|drew|got) out`,
  `(?:lay tien(?: tu)?|(?:got |took )?from(?: the)?) (?:${machine})`,
].join('|');
/** In "cho Min" and "card for Min" it is somebody's name. */
const minimum = String.raw`toi thieu|minimum|(?<!\b(?:for|to|sent|cho|gui|tien) )min`;
const paid = [
  `tra(?: bot| not| mot phan)?|${settled}|thanh toan|dong`,
  '(?:pay|paid|paying)(?: down(?! payment))?|payment|pmt|payoff|auto-?pay|bill',
  minimum,
].join('|');
// "Bố gửi" is no "bỏ".
const filled = 'nap|bu|top|topped|bo(?! (?:gui|chuyen|nap))|gop|trich|de danh|save|saved';
const moved = `${filled}|nop|gui|chuyen|add|added|put|took|transfer|transferred|move|moved`;
/** What else may be said where nothing was bought. */
const besides = [
  // Where the money is
  `${machine}|bank|checking|ngan hang|so|tai|khoan|tk|account|quy|fund|pot|the|tin dung|credit|card`,
  // Which money, and how much of it
  String.raw`tien(?: mat)?|money|cash|tieu|xai|tet|no|du|het|them|balance|full|extra|hoa don(?= the\b)|sao ke|statement`,
  // How it went
  'cat|cay|ck|send|sent|made|set aside|contributed|automatic|automatically|standing order',
  // When
  String.raw`monthly|weekly|(?:hang|moi) (?:tuan|thang)|(?:tuan|thang|ky|dot|lan) (?:truoc|nay|\d+)|(?:last|this) (?:week|month)`,
  // Where to and for whom
  've|vao|sang|ra|o|de|tu|(?<=tu )(?:may|vi)|a|off|out|of|up|over|in|into|to|towards?|from|for|at|my|our',
  String.raw`(?<=\b(?:dong|gop|nop) )cho (?:con|be|chau)`,
  // Whose machine
  String.raw`(?<=\btu (?:cay |may )?atm )\S+`,
].join('|');

const tellsOnly = new RegExp(`^(?:(?:${withdrawn}|${paid}|${moved}|${besides})(?: |$))*$`);
const isWithdrawn = new RegExp(String.raw`\b(?:${withdrawn})\b`);
const isAtMachine = new RegExp(`^(?:${machine})`);
const isDrawn = (said: string) => isWithdrawn.test(said) || isAtMachine.test(said);
const isPaid = new RegExp(String.raw`\b(?:${paid})\b`);
const isMoved = new RegExp(String.raw`\b(?:${moved})\b`);
const isFilled = new RegExp(String.raw`\b(?:${filled})\b`);

/** "Rút 5tr từ SSI về Vietcombank": what it was drawn from is no wallet, so the money is got. */
const drawnFrom = /^(?:rut(?: tien)? (?:tu \S+(?: \S+)?|(?:tu .+|\S+) ve)|withdrew(?: money)? from \S+)$/;
export function isDrawnElsewhere(note: string): boolean {
  const said = foldForSearch(note);
  return drawnFrom.test(said) && !tellsOnly.test(said);
}

/** These say by themselves that money was moved there; "tiền về" came from elsewhere, and "50 in cash" was paid. */
const moving = ['vào', 'sang', 'to', 'into'];
const movesTo = wordSet(moving);
const leadsIn = wordSet([...moving, 'về', 'in']);
const spent = /^(?:tieu|xai|het)\b/;
const leadsOut = wordSet(['từ', 'from', 'of']);
/** "Nộp Vietcombank", "bỏ quỹ chung" */
const paysIn = wordSet(['gửi', 'nộp', 'bỏ', 'góp', 'đóng']);
const owedOn = wordSet(['nợ', 'đơn']);
const repaid = new RegExp(
  String.raw`\b(?:${paid}) (?:(?:het|xong|du) )*no\b|^(?:(?:${paid}) )?(?:tien )?hoa don\b`,
);
/**
 * "Trả nợ thẻ tín dụng đến hạn" and "thanh toán hoá đơn Visa" pay the card off, whatever else they tell; "trả lãi nợ Visa" and
 * "thanh toán hoá đơn điện Visa" do not.
 */
export const isRepaid = (note: string, { kind, lead }: NamedWallet) =>
  kind === 'credit_card' && owedOn.has(lead) && repaid.test(foldForSearch(note));
const paidWith = wordSet(['bằng', 'qua', 'with', 'by', 'via', 'on']);
const paidOn = new RegExp(String.raw`\b(?:payment|pmt|${minimum}|extra|down)\b`);
/** "Paid 95 on Visa" bought something, a "payment on Visa" pays it off. */
const isPaidWith = (said: string, { kind, lead }: NamedWallet) =>
  paidWith.has(lead) && !(kind === 'credit_card' && lead === 'on' && paidOn.test(said));

/** Piggy banks, too, though they hold cash: nobody pays from them unless they say so. */
const savings = 'tiet kiem|savings|heo dat|ong heo|lon dat|piggy';
const isSavings = new RegExp(String.raw`\b(?:${savings})\b`);
/** "Quỹ du lịch" is the fund itself, "du lịch" may also be what was paid for. */
export const isFund = new RegExp(String.raw`\b(?:quy|fund|pot|${savings})\b`);

/** "(Đóng) quỹ lớp" */
const contributes = /\b(?:dong|gop|nop|thu)\b/;

/**
 * "Vào MoMo", "into the joint account" and "đóng quỹ lớp" lead there, "Tom paid 20 Monzo", "paid in cash" and "cắt tóc ck 90k
 * quỹ chung" may not. Savings are rather filled by oneself: "đợt 2 gửi tiết kiệm".
 */
export function isPaidInto(note: string, { match, lead, exclude_from_total: isSetAside }: NamedWallet) {
  const said = foldForSearch(note);
  return (
    !isSavings.test(match) &&
    ((leadsIn.has(lead) && lead !== 'in') ||
      (isFund.test(match) && contributes.test(said)) ||
      (isSetAside && said.endsWith(' gop')))
  );
}

const savesUp =
  /^(?!.*\b(?:lai|interest|tat toan|dao han|matured)\b)(?:(?:hom|tuan|thang) (?:nay|qua|truoc) )?(?:(?:(?:gui|bo|gop|nap) )?tiet kiem|de danh|bo ong|trich luong|sav(?:ed?|ings?)|(?:set|put) aside)\b/;

/** Where "(hôm nay gửi) tiết kiệm 2tr" begins a sentence, it tells what is done, though a wallet is called so. */
export const isSaving = ({ match, lead }: NamedWallet) =>
  isSavings.test(match) && /^(?:nay|qua|gui|bo|gop|nap)?$/.test(foldForSearch(lead));

/** "(Gửi tiết kiệm) cho con", but not "cho Nam vay" */
const savesFor = /^(?:(?:gui|bo|gop|nap) )?cho (?!.*\b(?:vay|muon)\b)/;

/** "Tiết kiệm 1tr cho quỹ Tết", "trích lương 2tr vào quỹ Tết" and "put 200 aside for Japan" fill the fund. */
export function isKeptIn(note: string, wallet: NamedWallet): boolean {
  const { match, lead, exclude_from_total: isSetAside } = wallet;
  const said = foldForSearch(note);
  const isSaved = savesUp.test(said) || (isSaving(wallet) && savesFor.test(said));
  return isSaved && (Boolean(isSetAside) || isFund.test(match)) && !leadsOut.has(lead);
}

/** "Quỹ du lịch 500k" and "savings 200" are put there: who spends from there says on what. */
const isPutAside = (said: string, { match, exclude_from_total: isSetAside, lead }: NamedWallet) =>
  !leadsOut.has(lead) &&
  (isSavings.test(match) ||
    (isFund.test(match) && contributes.test(foldForSearch(lead))) ||
    (isSetAside && (leadsIn.has(lead) || isFund.test(`${said} ${match}`) || savesUp.test(said))));

const toAccount = /\b(?:ve (?:ngan hang|tai khoan|tk)|(?:to|into) (?:(?:my|our|the) )?(?:bank|account))\b/;
/** "Savings to bank", "MoMo về tài khoản", "paid cash into bank"; but "chuyển về ngân hàng VCB" reaches it. */
const isSentToAccount = (said: string, { kind, lead, match }: NamedWallet) =>
  toAccount.test(said) &&
  match !== '' &&
  !leadsIn.has(lead) &&
  (kind === 'cash' || ((kind === 'ewallet' || isFund.test(match)) && !isPaid.test(said)));

/** Money that comes from a card or a fund without a wallet of its own, or is paid at once. */
const isOther = new RegExp(String.raw`\b(?:${paid}|tin dung|credit|quy|fund|pot)\b`);

/** Their own "Tiền mặt 💵", but not "Tiền mặt ở nhà", into which hardly anybody draws money. */
const isCalledCash = ({ name, my_role: role = 'owner' }: QuickWallet) =>
  role === 'owner' && /^\W*(?:vi )?(?:tien mat|cash)\W*$/.test(foldForSearch(name));

/** The only purse there is, or the only one simply called cash, when nothing is told but that money was drawn. */
export function purseFor(note: string, wallets: readonly QuickWallet[]): QuickWallet | undefined {
  const said = foldForSearch(note);
  const purses = wallets.filter(({ kind }) => kind === 'cash');
  // Who has nothing but purses draws it from elsewhere.
  const isChoice = purses.length > 1 && purses.length < wallets.length;
  const [purse, other] = isChoice ? purses.filter(isCalledCash) : purses;
  return !other && tellsOnly.test(said) && isDrawn(said) && !isOther.test(said) ? purse : undefined;
}

const speaksOfCash = /\b(?:tien mat|cash)\b/;
/**
 * Where the other side of a move may be: cash comes from a purse or goes there, never from MoMo, and what goes "to the bank"
 * ends in no purse.
 */
export function othersFor(note: string, wallet: NamedWallet, wallets: readonly QuickWallet[]) {
  const said = foldForSearch(note);
  const isCash = wallet.kind !== 'cash' && speaksOfCash.test(said);
  const kind = isSentToAccount(said, wallet) ? 'bank' : isCash && 'cash';
  return wallets.filter((other) => other.id !== wallet.id && (!kind || other.kind === kind));
}

const isCardPaid = new RegExp(
  String.raw`\b(?:card|(?:tra|thanh toan|${settled})\b.* the|the tin dung|(?<!in )sao ke)\b`,
);

/** The person's credit cards, when nothing is told but that "the card" was paid: "trả thẻ 5tr", "card payment 200". */
export function cardsPaid(note: string, wallets: readonly QuickWallet[]): readonly QuickWallet[] {
  const said = foldForSearch(note);
  if (!tellsOnly.test(said) || !isPaid.test(said) || !isCardPaid.test(said)) return [];
  return wallets.filter(({ kind, my_role: role = 'owner' }) => kind === 'credit_card' && role === 'owner');
}

/**
 * Of several wallets: "rút tiền mặt 2tr Vietcombank" ends in the purse, "rút tiền mặt nộp Vietcombank" in the bank, "trả
 * Visa 5tr Vietcombank" on the card, "góp quỹ du lịch 500k từ MoMo" in the fund.
 */
export function reachedAmong(note: string, wallets: readonly NamedWallet[]): NamedWallet | undefined {
  const said = foldForSearch(note);
  const others = wallets.filter((wallet) => !leadsOut.has(wallet.lead) && !isPaidWith(said, wallet));
  const into = others.find(({ lead }) => leadsIn.has(lead));
  if (isWithdrawn.test(said)) {
    // "Tất toán thẻ Visa 5tr Vietcombank"
    const card = others.find((wallet) => wallet.kind === 'credit_card' && isReached(note, wallet));
    // Before the first one it is "tiền gửi", a deposit.
    const paidInto = others.find((wallet) => wallet !== wallets[0] && paysIn.has(wallet.lead));
    const purse = others.find(({ kind }) => kind === 'cash');
    // "Tất toán sổ tiết kiệm 50tr Vietcombank"
    const isSaved = tellsOnly.test(said) && wallets.some(({ match }) => isFund.test(match));
    const bank = isSaved ? others.find(({ match }) => !isFund.test(match)) : undefined;
    return into ?? card ?? paidInto ?? purse ?? bank;
  }
  // "Chuyển tiết kiệm qua Vietcombank"
  if (/\bchuyen\b/.test(said) && wallets.some(({ lead }) => lead === 'qua')) return undefined;
  return (into ? [into] : others).find(
    (wallet) =>
      (wallet.kind === 'credit_card' ? isPaid.test(said) || wallet === into : isPutAside(said, wallet)) &&
      isReached(note, wallet),
  );
}

const purpose = / (?:de|for) .*/;
/** "Chuyển 5tr vào quỹ chung để đi chợ" and "moved 300 to Monzo for a bike" have bought nothing yet. */
export const isMovedFor = (note: string, { kind, lead }: NamedWallet) =>
  leadsIn.has(lead) && kind !== 'credit_card' && purpose.test(foldForSearch(note));

const repays =
  /^(?:(?:tra|hoan) lai(?: (?:toi|minh))?(?: tien(?: (?!cho\b)\S+){0,3})?|(?:paid me back|reimbursed me)\b.*)$/;
/** "Quỹ lớp trả lại tiền bánh 350k" gives back what the person had paid for it. */
export const isPaidBackBy = (note: string, { match, at }: NamedWallet) =>
  at === 0 && isFund.test(match) && repays.test(foldForSearch(note));

/** "Deposited 300 cash" takes it to the bank; who "deposited 300 in checking" or "300 cash tips" may only now have got it. */
export const isBanked = (note: string, { kind, lead }: NamedWallet) =>
  kind === 'cash' &&
  !movesTo.has(lead) &&
  /^(?:just )?deposited(?: (?:all|some|my|of))*(?: (?:at|in|into|to|account)\b.*)?$/.test(
    foldForSearch(note),
  );

/**
 * Of a wallet named alone: "rút ATM 2 triệu về tiền mặt" and "nạp MoMo 500k" reach it, "withdrew 50 from savings" left
 * it. Null where the sentence tells of something else or leaves it open.
 */
export function isReached(note: string, wallet: NamedWallet): boolean | null {
  const { kind, lead, match, exclude_from_total: isSetAside } = wallet;
  const said = foldForSearch(note).replace(isMovedFor(note, wallet) ? purpose : '', '');
  if (isRepaid(note, wallet) || isKeptIn(note, wallet)) return true;
  if (isPaidBackBy(note, wallet) || isBanked(note, wallet)) return false;
  if (!kind || isPaidWith(said, wallet) || !tellsOnly.test(said)) return null;
  if (isSentToAccount(said, wallet)) return false;
  const isSaved = kind !== 'credit_card' && isPutAside(said, wallet);
  // "Paid 300 into Monzo"
  if (isPaid.test(said) && !isSaved && lead !== 'into') return kind === 'credit_card' || null;
  if (movesTo.has(lead) && !spent.test(said)) return true;
  const out = isDrawn(said);
  if (!out && !isSaved && !isMoved.test(said)) return null;
  if (leadsOut.has(lead)) return false;
  if (leadsIn.has(lead)) return true;
  // "Rút 2tr gửi tiết kiệm" and "rút tiền gửi quỹ chung" put it there, "rút tiền gửi tiết kiệm" may draw a deposit.
  const isDeposit = /\btien gui\b/.test(said) && !match.startsWith('quy');
  if (out) return kind === 'cash' || (paysIn.has(lead) && !isDeposit);
  // "Gửi tiết kiệm 5tr"; but "nộp học phí 5tr" pays it, though money for it is set aside in a wallet of that name.
  return isSaved || ((isFilled.test(said) || (paysIn.has(lead) && !isSetAside)) && kind !== 'cash') || null;
}
