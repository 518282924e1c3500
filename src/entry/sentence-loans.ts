import type { Liability } from '@/core/records';
import { foldForSearch, spokenName } from '@/core/search';

import { QUICK_BANK_LOAN_WORDS, QUICK_LOAN_WORDS } from './category-words';
import { categoryIn, isOwn, keyOf, namesOf, type QuickCategory } from './sentence-category';
import type { Finds } from './sentence-finds';
import { asHeard, everyWord, type Hearing, listenFor, listenLike, placeOf } from './sentence-hearing';

// Which loan a sentence pays off.

export type QuickLoan = Pick<
  Liability,
  'id' | 'name' | 'category' | 'current_balance' | 'original_amount' | 'interest_rate' | 'interest_type'
>;

const loanKinds = Object.entries(QUICK_LOAN_WORDS).map(([kind, words]) => [kind, listenFor(words)] as const);
/** The kinds of loans that a sentence speaks of. */
export const loanKindsIn = (hear: Hearing) =>
  loanKinds.flatMap(([kind, wordIn]) => (wordIn(hear) >= 0 ? kind : []));

const bankLoanIn = listenFor(QUICK_BANK_LOAN_WORDS);
/** "Đóng tiền lời tháng 12"; but "đóng lời bà Sáu" goes to her, and "tra tien lai" may give money back. */
const bankInterestIn = listenLike(
  String.raw`\b(?:đóng|trả)(?: tiền)? (?:lãi|lời) ngân hàng\b`,
  String.raw`\bđóng(?: tiền)? (?:lãi|lời)(?: nhà)?(?: tháng [^ |]+)?(?: \||$)`,
);
/** Those that may be meant: "trả nợ ngân hàng" speaks of any. */
function kindsMeantIn(hear: Hearing): readonly string[] {
  const told = loanKindsIn(hear);
  const speaksOfBank = bankLoanIn(hear) >= 0 || bankInterestIn(hear) !== null;
  return told.length === 0 && speaksOfBank ? Object.keys(QUICK_LOAN_WORDS) : told;
}

/**
 * "Trả nợ nhà ngoại" is for relatives, "trả nợ nhà thầu" for a builder, and a loan's insurance pays nothing off, unlike "trả góp nhà
 * và bảo hiểm".
 */
const isElse =
  /(?<!\b(?:va|ca|gom|kem|and|with|plus|incl|including) )\b(?:bao hiem|phi|insurance|fees?)\b|\b(?:no|vay) nha (?:noi|ngoai|ong|ba|bo|me|vo|chong|bac|chu|co|di|cau|anh|chi|em|ban|hang(?! thang)|tro|thau|thuoc|truong|xe|cung cap)\b/;

/** "Trả nợ anh Nam" speaks of "Vay anh Nam", "trả góp tủ lạnh" of "Tủ lạnh trả góp"; what "Vay nhà" is, its kind tells. */
const owedFor =
  /^(?:khoản )?(?:vay|nợ|mượn|trả góp) (?:tiền |ngân hàng |tiêu dùng |tín chấp |nóng )?(?!(?:nhà|xe|tiền|ngân hàng)$)/i;
function namesOfLoan({ name }: QuickLoan): readonly string[] {
  const spoken = spokenName(name);
  return [spoken, spoken.replace(owedFor, ''), spoken.replace(/(?<!^(?:nhà|xe)) trả góp$/i, '')];
}

const paying = 'tra|dong|thanh toan|pay|paid|payment|pmt';
const paysAlone = new RegExp(
  String.raw`^(?=.*\b(?:${paying})\b)(?:(?:${paying}|tien|to|my|loan|monthly|thang \S+)(?: |$)| )*$`,
);
/** "Trả FE Credit 2tr7" and "paid Navient 120" tell nothing but that the loan was paid. */
function isPaidAlone(note: string, loan: QuickLoan): boolean {
  const said = foldForSearch(note);
  const name = namesOfLoan(loan)
    .map(foldForSearch)
    .find((called) => placeOf(said, called) >= 0);
  return name !== undefined && paysAlone.test(said.replace(name, ''));
}

/** The category named beside a loan: "car payment" is not for somebody's "Car", but for their "Car payments". */
function namedBeside(
  hear: Hearing,
  categories: readonly QuickCategory[],
  category: string | null,
  repayment: string,
): string | null {
  const own = categories.find(({ id }) => id === category);
  if (!own || !isOwn(own)) return category;
  const given = (heard: Hearing) => categoryIn(heard, 'expense', categories.filter(keyOf));
  const repays = (heard: Hearing) => loanKindsIn(heard).length > 0 || given(heard) === repayment;
  const isForLoans = namesOf(own.label).some((name) => repays(asHeard(name)));
  return repays(hear) && !isForLoans ? given(hear) : category;
}

/** What a sentence pays off, when it speaks of such a loan and names no other category. */
export function repaymentIn(
  { subject: hear, note }: Pick<Finds, 'subject' | 'note'>,
  loans: readonly QuickLoan[],
  categories: readonly QuickCategory[],
  category: string | null,
) {
  const idOf = (key: string) => categories.find((each) => keyOf(each) === key)?.id ?? null;
  const repayment = idOf('debt_repay');
  if (!repayment || loans.length === 0) return null;
  const named = namedBeside(hear, categories, category, repayment);
  if (![null, repayment, idOf('housing'), idOf('shopping')].includes(named)) return null;
  const kinds = kindsMeantIn(hear);
  // A loan "Honda" is meant by "trả nợ Honda", and not by "rửa xe Honda".
  const byName = loans.filter((loan) =>
    named === repayment || kinds.length > 0
      ? listenFor(namesOfLoan(loan))(hear) >= 0
      : named === null && isPaidAlone(note, loan),
  );
  const byKind = isElse.test(hear(everyWord)) ? [] : loans.filter((loan) => kinds.includes(loan.category));
  const [loan, other] = byName.length > 0 ? byName : byKind;
  return loan ? { categoryId: repayment, debtId: other ? null : loan.id } : null;
}

/** What an expense in a category that somebody made pays off, when that is called like such a loan: "Mortgage", "Car payments". */
export function repaymentCalled(
  label: string,
  loans: readonly QuickLoan[],
  categories: readonly QuickCategory[],
) {
  const called = namesOf(label).map((name) =>
    repaymentIn({ subject: asHeard(name), note: name }, loans, categories, null),
  );
  return called.find((repayment) => repayment !== null) ?? null;
}
