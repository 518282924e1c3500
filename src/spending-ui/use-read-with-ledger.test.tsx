import { renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { HfStandIn } from '@/spending/hf-stand-in';
import type { LedgerState } from '@/spending/ledger-state';

import { useReadWithLedger } from './use-read-with-ledger';

const offline = { message: 'Failed to fetch' };
const read = { data: 'a budget', error: null, waiting: false, reload: async () => {} };

test.each<[ledger: Partial<LedgerState>, shown: object]>([
  [{ loading: true }, { data: undefined, error: null, waiting: true }],
  [
    { currencyPending: null, error: offline },
    { data: undefined, error: offline, waiting: false },
  ],
  [{ currencyPending: null }, { data: 'a budget', error: null, waiting: false }],
])('a record is not shown without the ledger that explains it: %j', async (ledger, shown) => {
  const wrapper = ({ children }: PropsWithChildren) => <HfStandIn {...ledger}>{children}</HfStandIn>;
  const { result } = await renderHook(() => useReadWithLedger(read), { wrapper });
  expect(result.current).toMatchObject(shown);
});
