import { screen, userEvent } from '@testing-library/react-native';

import { debt } from '@/core/jest-rows';
import type { Family } from '@/core/records';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

import { ChargeSheet } from './charge-sheet';
import { RepaySheet } from './repay-sheet';

const household = (currency: string) => ({ family: { id: 'f1', base_currency: currency } as Family });

it.each([
  ['repayment', RepaySheet, 'liabilityDetail.payAmountPh'],
  ['charge', ChargeSheet, 'liabilityDetail.amountPh'],
] as const)('takes no %s that was typed in a former currency', async (_kind, MovementSheet, placeholder) => {
  const { change } = await openTestScreen(
    <MovementSheet liability={debt('loan', 1000)} visible onClose={() => {}} />,
    { app: household('VND') },
  );
  const amount = () => screen.getByPlaceholderText(t(placeholder));
  await userEvent.type(amount(), '400000');
  await change(household('VND'));
  expect(amount()).toHaveDisplayValue('400,000');
  await change(household('USD'));
  expect(amount()).toHaveDisplayValue('');
  expect(screen.getByText(t('errors.db.baseCurrencyChanged'))).toBeOnTheScreen();
});
