import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { HfStandIn } from '@/spending/hf-stand-in';

import { LedgerGate } from './ledger-gate';

test('a ledger without its household shows no amounts, which would have the wrong currency, and offers to go on', async () => {
  const refresh = jest.fn(async () => {});
  await render(
    <AppStandIn error="No connection." refresh={refresh}>
      <HfStandIn currencyPending={null}>
        <LedgerGate skeleton={['list']}>
          <Text>500 ₫</Text>
        </LedgerGate>
      </HfStandIn>
    </AppStandIn>,
  );
  expect(screen.getByText('No connection.')).toBeTruthy();
  expect(screen.queryByText('500 ₫')).toBeNull();
  await fireEvent.press(screen.getByText('Retry'));
  expect(refresh).toHaveBeenCalledTimes(1);
});
