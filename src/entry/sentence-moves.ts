import { foldForSearch } from '@/core/search';
import type { Wallet } from '@/spending/records';

// Which wallet money reaches that only changes its place. A note is what was said beside amount, date and wallets, a lead
// the word before a wallet.

type Named = Partial<Pick<Wallet, 'kind' | 'exclude_from_total'>> & { lead: string };

const withdrawn = 'rut|withdraw|withdrew|withdrawal|took out';
const paid = 'tra|thanh toan|dong|pay|paid|payment|bill';
// "Bố gửi" is no "bỏ".
const filled = 'nap|top|topped|bo(?! (?:gui|chuyen|nap))|gop|trich|de danh|save|saved';
const moved = `${filled}|nop|gui|chuyen|add|added|put|took|transfer|transferred|move|moved`;
const besides =
  'atm|tien|tai|khoan|tk|account|quy|fund|pot|no|du|het|them|cay|the|tin dung|credit|card|ve|vao|sang|ra|o|de|money|off|out|of|up|in|into|to|tu|from|for|at|my|(?:tuan|thang) truoc|last (?:week|month)';

const tellsOnly = new RegExp(`^(?:(?:${withdrawn}|${paid}|${moved}|${besides})(?: |$))*$`);
const isWithdrawn = new RegExp(String.raw`\b(?:${withdrawn})\b`);
const isPaid = new RegExp(String.raw`\b(?:${paid})\b`);
const isMoved = new RegExp(String.raw`\b(?:${moved})\b`);
const isFilled = new RegExp(String.raw`\b(?:${filled})\b`);

const leadsIn = /^(?:vào|vao|sang|về|ve|to|into|in)$/;
const leadsOut = /^(?:từ|tu|from|of)$/;
const paidWith = /^(?:bằng|bang|qua|with|by|via|on)$/;

/** Of several wallets: "rút tiền mặt 2tr Vietcombank" ends in the purse, "trả Visa 5tr Vietcombank" on the card. */
export function reachedAmong<W extends Named>(note: string, wallets: readonly W[]): W | undefined {
  const said = foldForSearch(note);
  const others = wallets.filter(({ lead }) => !leadsOut.test(lead) && !paidWith.test(lead));
  if (isWithdrawn.test(said))
    return others.find(({ lead }) => leadsIn.test(lead)) ?? others.find(({ kind }) => kind === 'cash');
  return isPaid.test(said) && tellsOnly.test(said)
    ? others.find(({ kind }) => kind === 'credit_card')
    : undefined;
}

/**
 * Of a wallet named alone: "rút ATM 2 triệu về tiền mặt" and "nạp MoMo 500k" reach it, "withdrew 50 from savings" left
 * it. Null where the sentence tells of something else or leaves it open.
 */
export function isReached(
  note: string,
  { kind, exclude_from_total: isSetAside, lead }: Named,
): boolean | null {
  const said = foldForSearch(note);
  if (!kind || paidWith.test(lead) || !tellsOnly.test(said)) return null;
  if (isPaid.test(said)) return kind === 'credit_card' || null;
  const out = isWithdrawn.test(said) || said.startsWith('atm');
  // "50 to holiday", "quỹ du lịch 500k": who spends from there says on what.
  const isPutAside = isSetAside && (leadsIn.test(lead) || /^(?:quy|fund|pot)$/.test(said));
  if (!out && !isPutAside && !isMoved.test(said)) return null;
  if (leadsOut.test(lead)) return false;
  if (isPutAside || leadsIn.test(lead)) return true;
  if (out) return kind === 'cash';
  // "Gửi tiết kiệm 5tr"
  return ((isFilled.test(said) || /^(?:gửi|gui|nộp|nop)$/.test(lead)) && kind !== 'cash') || null;
}
