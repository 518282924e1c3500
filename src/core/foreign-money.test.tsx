import { render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { AppStandIn } from './app-stand-in';
import { useForeignMoney } from './foreign-money';

function Dollars() {
  return <Text>{useForeignMoney()(1200.5, 'USD')}</Text>;
}

test('foreign money is hidden with the balances', async () => {
  await render(
    <>
      <AppStandIn>
        <Dollars />
      </AppStandIn>
      <AppStandIn hideBalances>
        <Dollars />
      </AppStandIn>
    </>,
  );
  expect(screen.getAllByText(/./).map(({ props }) => props.children)).toEqual(['1,200.5 USD', '••••••••']);
});
