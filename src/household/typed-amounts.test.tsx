import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Family } from '@/core/records';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

import { TypedAmounts } from './typed-amounts';

const household = (currency: string) => ({ family: { id: 'f1', base_currency: currency } as Family });

it('says why a form has gone that the new currency takes away', async () => {
  function Screen() {
    const { baseCurrency } = useApp();
    return (
      baseCurrency === 'VND' && (
        <TypedAmounts>
          <Text>Form</Text>
        </TypedAmounts>
      )
    );
  }
  const { change } = await openTestScreen(<Screen />, { app: household('VND') });
  const notice = () => screen.queryByText(t('errors.db.baseCurrencyChanged'));
  await change(household('VND'));
  expect(notice()).not.toBeOnTheScreen();
  await change(household('USD'));
  expect(screen.queryByText('Form')).not.toBeOnTheScreen();
  expect(notice()).toBeOnTheScreen();
});
