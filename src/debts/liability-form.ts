import { changedFields } from '@/core/changed-fields';
import { exact } from '@/core/exact';
import type { NumberFormat } from '@/core/number-format';
import type { InterestType, Liability, LiabilityCategory } from '@/core/records';
import { today } from '@/core/today';
import { moneyInputFromNumber, moneyInputToNumber, parsePercentInput } from '@/core/typed-numbers';
import { avatarUrlOf, avatarUrlToValue, type ImageChoice } from '@/ui/image-choice';

import type { LiabilityChanges, LiabilityDetails } from './debt-requests';
import { termToMonths } from './terms';

/** What the fields of a new or an edited debt hold; amounts are canonical money texts. */
export type LiabilityForm = {
  image: ImageChoice;
  name: string;
  category: LiabilityCategory;
  lender: string;
  reason: string;
  /** The amount first borrowed, or a card's limit. */
  original: string;
  /** As owed today. */
  balance: string;
  rate: string;
  method: InterestType;
  /** Null: the type decides. */
  secured: boolean | null;
  term: string;
  termUnit: 'year' | 'month';
  startDate: string;
  /** A member's id; null for the household's. */
  ownerId: string | null;
  notes: string;
};

export function newLiabilityForm(): LiabilityForm {
  return {
    image: { kind: 'default' },
    name: '',
    category: 'Mortgage',
    lender: '',
    reason: '',
    original: '',
    balance: '',
    rate: '',
    method: 'Reducing',
    secured: null,
    term: '',
    termUnit: 'year',
    startDate: today(),
    ownerId: null,
    notes: '',
  };
}

/** Contracts give their terms in months, those of other debts in years. */
const LENT_FOR_MONTHS: readonly LiabilityCategory[] = ['Installment', 'CarLoan', 'PersonalLoan'];

export function withType(
  category: LiabilityCategory,
  { term, termUnit }: LiabilityForm,
): Partial<LiabilityForm> {
  const usualUnit = LENT_FOR_MONTHS.includes(category) ? 'month' : 'year';
  return { category, termUnit: term ? termUnit : usualUnit };
}

function termFields(months: number | null): Pick<LiabilityForm, 'term' | 'termUnit'> {
  if (!months) return { term: '', termUnit: 'month' };
  return months % 12 === 0
    ? { term: String(months / 12), termUnit: 'year' }
    : { term: String(months), termUnit: 'month' };
}

/** Takes a debt with the balance owed today. */
export function liabilityFormOf(
  live: Liability,
  decimals: number,
  numUpTo: NumberFormat['numUpTo'],
): LiabilityForm {
  return {
    image: avatarUrlToValue(live.avatar_url),
    name: live.name,
    category: live.category,
    lender: live.lender ?? '',
    reason: live.reason ?? '',
    original: moneyInputFromNumber(live.original_amount, decimals),
    balance: moneyInputFromNumber(live.current_balance, decimals),
    rate: live.interest_rate === null ? '' : numUpTo(live.interest_rate, 3),
    method: live.interest_type ?? 'Reducing',
    secured: live.is_secured,
    ...termFields(live.term_months),
    startDate: live.start_date?.slice(0, 10) ?? today(),
    ownerId: live.owner_id,
    notes: live.notes ?? '',
  };
}

/** As it is stored. Cards have neither a term nor a choice of interest, whatever their hidden fields still hold. */
export function detailsOf(form: LiabilityForm): LiabilityDetails {
  const card = form.category === 'CreditCard';
  return {
    name: form.name.trim(),
    category: form.category,
    lender: form.lender.trim() || null,
    original_amount:
      form.original.trim() === '' && card ? null : moneyInputToNumber(form.original.trim() || form.balance),
    interest_rate: parsePercentInput(form.rate),
    interest_type: card ? 'Reducing' : form.method,
    is_secured: form.secured,
    term_months: card ? null : termToMonths(form.term, form.termUnit),
    reason: form.reason.trim() || null,
    notes: form.notes.trim() || null,
    start_date: form.startDate,
    owner_id: form.ownerId,
  };
}

/** Few pay off so much before they first say what is left, but a zero too many was as much. */
const DOUBTFUL_PART = 1 / 5;

/**
 * A balance that was still the amount first borrowed is corrected: was that wrong, too? Not if less is owed by now, as after
 * the first instalments. Cards have a limit there.
 */
export function mayCorrectOriginal(start: LiabilityForm, form: LiabilityForm): boolean {
  const [before, owed] = [moneyInputToNumber(start.balance), moneyInputToNumber(form.balance)];
  return (
    form.category !== 'CreditCard' &&
    start.category !== 'CreditCard' &&
    start.original !== '' &&
    start.original === start.balance &&
    form.original === start.original &&
    owed > 0 &&
    (owed > before || owed <= before * DOUBTFUL_PART)
  );
}

/**
 * The columns that an edit changes. `scheduled` is what movements dated after today add to the balance and the original
 * amount: the record contains them, the form does not.
 */
export function changesOf(
  start: LiabilityForm,
  form: LiabilityForm,
  scheduled: { balance: number; original: number },
): LiabilityChanges {
  const balance = moneyInputToNumber(form.balance);
  const image = avatarUrlOf(form.image);
  const { original_amount: original, ...details } = changedFields(detailsOf(start), detailsOf(form));
  return {
    ...details,
    ...(original !== undefined && { original_amount: original && exact(original + scheduled.original) }),
    ...(balance !== moneyInputToNumber(start.balance) && {
      current_balance: exact(balance + scheduled.balance),
    }),
    ...(image !== undefined && image !== avatarUrlOf(start.image) && { avatar_url: image }),
  };
}
