/*
 * Replaces `fetch` to check how requests behave when the server refuses, cannot be reached or
 * returns nothing. Listeners set with `onLostWrite` should run only for a write whose outcome is
 * unknown.
 */
import { onLostWrite } from './server-functions';
import { fetchCurrencyPending } from './settings-requests';
import { deleteTransaction } from './txn-requests';
import { saveWallet } from './wallet-requests';

const reply = jest.spyOn(globalThis, 'fetch');
afterAll(() => reply.mockRestore());

/**
 * Builds a new response at each call, as a body can be read only once.
 */
const answer = (status: number, body: object | null) => async () =>
  new Response(JSON.stringify(body), { status, headers: { 'Content-Type': 'application/json' } });

test('only a write without an answer has the ledger read anew, and nothing is sent twice', async () => {
  const reread = jest.fn();
  const stop = onLostWrite(reread);

  reply.mockImplementation(answer(400, { code: 'P0001', message: '', hint: 'not_txn_owner' }));
  expect((await deleteTransaction('1')).error).toMatchObject({ hint: 'not_txn_owner' });
  reply.mockRejectedValue(new TypeError('Network request failed'));
  expect((await fetchCurrencyPending()).error).not.toBeNull();
  expect(reread).not.toHaveBeenCalled();

  // Clears the counted calls but keeps the network failure, so the single call counted below is
  // this deletion's.
  reply.mockClear();
  expect((await deleteTransaction('1')).error?.message).toContain('Network request failed');
  expect([reread.mock.calls.length, reply.mock.calls.length]).toEqual([1, 1]);
  stop();
  // Fails like the one before, but after `stop` the count stays at 1.
  await deleteTransaction('1');
  expect(reread).toHaveBeenCalledTimes(1);
});

test('a save that gives no row back has failed', async () => {
  reply.mockImplementation(answer(200, null));
  const saved = await saveWallet({ id: null, name: 'Cash', kind: 'cash', openingBalance: 0 });
  expect(saved.error).toMatchObject({ code: '42501' });
});
