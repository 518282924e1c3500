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
  // Drops the calls of the first render, so that the assertion can be met only by one made after
  // the sign-out.
  ensureTxns.mockClear();
  await screen.rerender(ledgerOf(null));
  expect(ensureTxns).toHaveBeenCalledWith('2025-01-01', '2025-01-31');
});

test('a wider read that failed takes nothing from the screens whose entries are there', async () => {
  const told: Record<string, boolean> = {};
  function Entries({ from }: { from: string }) {
    told[from] = useHfTxns(from, '2025-01-31').incomplete;
    return null;
  }
  const error = { message: 'Failed to fetch' };
  const span = { from: '2021-01-01', to: '9999-12-31', readFrom: '2022-11-01' };
  await render(
    <HfStandIn txnWindow={{ ...span, rows: [], truncated: false, error }}>
      <Entries from="2025-01-01" />
      <Entries from="2021-01-01" />
    </HfStandIn>,
  );
  // Entries are there from 2022-11-01 on: a span starting in 2025 is covered despite the error,
  // one starting in 2021 is not.
  expect(told).toEqual({ '2025-01-01': false, '2021-01-01': true });
});
