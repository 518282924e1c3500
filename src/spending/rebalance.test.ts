import { onLostWrite } from '@/core/lost-writes';

import { rebalanceWallet } from './wallet-requests';

test('a reconciliation that does not say what it did has failed, and everything is read anew', async () => {
  jest.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('{"diff":3}', { status: 200 }));
  const reread = jest.fn();
  const stop = onLostWrite(reread);
  const { data, error } = await rebalanceWallet({ walletId: 'cash', actual: 5, on: '2025-03-01' });
  stop();
  expect([data, error?.code]).toEqual([null, undefined]);
  expect(error).not.toBeNull();
  expect(reread).toHaveBeenCalledTimes(1);
});
