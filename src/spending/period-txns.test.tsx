import { renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { AppStandIn } from '@/core/app-stand-in';
import { succeeded } from '@/core/outcome';

import { HfStandIn } from './hf-stand-in';
import { txn } from './jest-rows';
import { usePeriodTxns } from './period-txns';
import * as requests from './txn-requests';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

const span = { from: '2014-01-01', to: '9999-12-31', readFrom: '2014-01-01', error: null };
const txnWindow = { ...span, rows: [txn('2025-03-09', 9), txn('2020-05-02', 2)], truncated: true };
const wrapper = ({ children }: PropsWithChildren) => (
  <AppStandIn>
    <HfStandIn txnWindow={txnWindow}>{children}</HfStandIn>
  </AppStandIn>
);

test.each([
  ['after the oldest entry held', '2025-01-01', '2025-12-31', null, [9]],
  ['around it', '2020-01-01', '2025-12-31', '2020-05-02', [9, 2, 1]],
  ['before it', '2015-01-01', '2015-12-31', '2015-12-31', [2, 1]],
])('a period that lies %s has all its entries', async (_, from, to, readTo, amounts) => {
  const older = [txn('2020-05-02', 2), txn('2020-05-02', 1)];
  const fetchTxns = jest.spyOn(requests, 'fetchTxns').mockReset();
  fetchTxns.mockResolvedValue(succeeded({ rows: older, truncated: false }));
  const { result } = await renderHook(() => usePeriodTxns(from, to), { wrapper });
  expect(fetchTxns.mock.calls).toEqual(readTo ? [[from, readTo]] : []);
  expect(result.current).toMatchObject({ loading: false, truncated: false, incomplete: false });
  expect(result.current.rows.map(({ amount }) => amount)).toEqual(amounts);
});
