import { render } from '@testing-library/react-native';

import { HfContext, useHf, useHfTxns } from './hf-provider';
import { HfStandIn } from './hf-stand-in';

test('a screen that stays open asks for its entries again after a sign-out that cut off their read', async () => {
  const ensureTxns = jest.fn();
  function Entries() {
    useHfTxns('2025-01-01', '2025-01-31');
    return null;
  }
  const Watched = () => (
    <HfContext value={{ ...useHf(), ensureTxns }}>
      <Entries />
    </HfContext>
  );
  const ledgerOf = (person: { id: string } | null) => (
    <HfStandIn person={person} loading={person !== null}>
      <Watched />
    </HfStandIn>
  );
  const screen = await render(ledgerOf({ id: 'ann' }));
  ensureTxns.mockClear();
  await screen.rerender(ledgerOf(null));
  expect(ensureTxns).toHaveBeenCalledWith('2025-01-01', '2025-01-31');
});
