import { useRouter } from 'expo-router';
import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import type { DebtPayment, Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { isKnown } from '@/ledger/value-rules';
import { InfoBox } from '@/ui/info-box';
import { TextLink } from '@/ui/text-link';
import { text } from '@/ui/theme';

import { monthlyInterestOf } from './classification';
import { SHORT_MONTH } from './month-interest';
import { isOwed } from './payments';
import { monthsRemaining } from './terms';

/** So many months in a row without interest are a habit, and noticeable in what is owed. */
const HABIT_MONTHS = 3;

/** Percent a year: about what a home loan costs at least, also where nobody has entered its rate. */
const HOME_RATE = 5;

/** It may be recorded by itself, too: as a payment of its own, or as what the debt grew by. */
const tellsInterest = ({ direction, interest, borrowed }: DebtPayment) =>
  direction === 'Payment' ? (interest ?? 0) > 0 : !borrowed;

const monthOf = ({ date }: DebtPayment) => date.slice(0, 7);

/**
 * Whether whole instalments were recorded as if nothing of them were interest, so that more is owed than the books say. Takes
 * the movements from the newest on; those that are in a balance somebody has said since are past.
 */
export function lacksInterest(debt: Liability, movements: readonly DebtPayment[], today: string): boolean {
  const { category, interest_rate: rate, current_balance: owed, start_date: start, term_months: term } = debt;
  const interest = monthlyInterestOf({
    ...debt,
    interest_rate: rate ?? (category === 'Mortgage' ? HOME_RATE : 0),
  });
  if (!isOwed(debt) || category === 'CreditCard' || interest === 0) return false;
  const made = movements.filter((movement) => movement.date <= today && !isKnown(movement, debt));
  const told = made.find(tellsInterest);
  const repaid = made.filter(
    (movement) => movement.direction === 'Payment' && monthOf(movement) > (told ? monthOf(told) : ''),
  );
  const months = new Set(repaid.map(monthOf)).size;
  const monthly = repaid.reduce((sum, { amount }) => sum + amount, 0) / months;
  const left = Math.max(0, monthsRemaining(start, term, today) ?? 0);
  // Near the end nobody can tell any more.
  if (months < HABIT_MONTHS || (left <= HABIT_MONTHS && owed <= monthly * HABIT_MONTHS)) return false;
  // What a student repays follows their income, and may not even cover the interest.
  if (monthly < interest * SHORT_MONTH) return category === 'Education';
  // Who keeps the interest elsewhere repays just what is owed by the end of the term.
  return monthly > (left && owed / left) + interest / 3;
}

type MissingInterestProps = { debt: Liability; movements: readonly DebtPayment[] };

export function MissingInterest({ debt, movements }: MissingInterestProps) {
  const t = useText();
  const router = useRouter();
  const { canWrite } = useApp();
  const today = useToday();
  if (!canWrite || !lacksInterest(debt, movements, today)) return null;
  return (
    <InfoBox>
      <Text style={text.fine}>{t('liabilityDetail.noInterest')}</Text>
      <TextLink
        atStart
        title={t('liabilityDetail.lenderBalance')}
        onPress={() => router.push({ pathname: '/liability/edit', params: { id: debt.id, asks: 'balance' } })}
      />
    </InfoBox>
  );
}
