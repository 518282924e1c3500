import { GOOD_DEBT_CATEGORIES } from '@/core/health';
import type { Liability, LiabilityCategory } from '@/core/records';

/** Debts that usually have an asset behind them; in the order in which the guide lists them. */
export const SECURED_CATEGORIES: readonly LiabilityCategory[] = [
  'Mortgage',
  'CarLoan',
  'Installment',
  'BusinessLoan',
];

/** What a debt counts as when it does not say. */
export function isSecuredByCategory(category: LiabilityCategory): boolean {
  return SECURED_CATEGORIES.includes(category);
}

export function isSecured({ is_secured, category }: Pick<Liability, 'is_secured' | 'category'>): boolean {
  return is_secured ?? isSecuredByCategory(category);
}

export function isSecuredDeclared({ is_secured }: Pick<Liability, 'is_secured'>): boolean {
  return is_secured !== null;
}

export function isGoodDebt(category: LiabilityCategory): boolean {
  return GOOD_DEBT_CATEGORIES.includes(category);
}

/** Cards charge interest on what is owed, whatever their type says. */
export function isFlatLoan({ interest_type, category }: Pick<Liability, 'interest_type' | 'category'>) {
  return interest_type === 'Flat' && category !== 'CreditCard';
}

type InterestTerms = Pick<Liability, 'interest_type' | 'category' | 'original_amount' | 'current_balance'>;

/** The amount that interest is charged on: of a flat loan always what was first borrowed. */
export function interestBase(debt: InterestTerms): number {
  return (isFlatLoan(debt) && debt.original_amount) || debt.current_balance;
}

/** What a debt costs a month; 0 without a rate. */
export function monthlyInterestOf(debt: InterestTerms & Pick<Liability, 'interest_rate'>): number {
  return (interestBase(debt) * Math.max(0, debt.interest_rate ?? 0)) / 100 / 12;
}
