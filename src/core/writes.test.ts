import { classifyDbError } from './errors';
import { onLostWrite } from './lost-writes';
import { abortAllRequests } from './requests';
import { replyOf } from './server-call';
import { ask, expected, order, send } from './server-functions';
import { deleteRow, insertRow, updateRow } from './table-writes';
import { today } from './today';

const reply = jest.spyOn(globalThis, 'fetch');
afterAll(() => reply.mockRestore());

const answer = (status: number, body: object | null) => async () =>
  new Response(JSON.stringify(body), { status, headers: { 'Content-Type': 'application/json' } });

const write = () => order('delete_cashflow', { p_id: '1' });

test('only a write that may be stored has the data read anew, and nothing is sent twice', async () => {
  const reread = jest.fn();
  const stop = onLostWrite(reread);

  reply.mockImplementation(answer(400, { code: 'P0001', message: '', hint: 'wealth_no_write' }));
  expect((await write()).error).toMatchObject({ hint: 'wealth_no_write' });
  reply.mockRejectedValue(new TypeError('Load failed'));
  expect((await ask('hf_currency_status', {})).error).not.toBeNull();
  expect(reread).not.toHaveBeenCalled();

  reply.mockClear();
  expect((await write()).error?.message).toContain('Network request failed');
  expect([reread.mock.calls.length, reply.mock.calls.length]).toEqual([1, 1]);
  await updateRow('assets', '1', { name: 'Gold' });
  await insertRow('family_members', { family_id: '1', name: 'Lan', type: 'Adult' });
  expect(reread).toHaveBeenCalledTimes(3);
  // It may have waited for an earlier attempt of its own, which is stored by now.
  reply.mockImplementation(
    answer(500, { code: '55P03', message: 'canceling statement due to lock timeout' }),
  );
  const { error } = await write();
  expect([classifyDbError(error), reread.mock.calls.length]).toEqual([{ key: 'errors.busy' }, 4]);
  stop();
  await write();
  expect(reread).toHaveBeenCalledTimes(4);
});

test.each([
  () => ask('hf_lists', { p_today: today() }),
  () => ask('hf_entries', { p_device: {}, p_from: today(), p_to: today() }),
])('a question that hangs can be cut off, and says which day it is for the person', async (question) => {
  const asked = new Promise<RequestInit | undefined>((tell) =>
    reply.mockImplementation((_input, options) => {
      tell(options);
      return new Promise((_, reject) => options?.signal?.addEventListener('abort', reject));
    }),
  );
  const answered = question();
  expect(new Headers((await asked)?.headers).get('X-Today')).toBe(today());
  expect(abortAllRequests()).toBe(1);
  expect((await answered).error?.message).toContain('Network request failed');
});

test('a second tap on a switch waits for the answer to the first', async () => {
  const line: string[] = [];
  reply.mockImplementation(async () => {
    line.push('sent');
    await new Promise((resolve) => setTimeout(resolve, 50));
    line.push('answered');
    return answer(200, null)();
  });
  await Promise.all([true, false].map((p_closed) => order('set_asset_closed', { p_asset: '1', p_closed })));
  expect(line).toEqual(['sent', 'answered', 'sent', 'answered']);
});

test('a write that gives no row back has failed', async () => {
  reply.mockImplementation(answer(200, null));
  const created = expected(
    await send('close_month', { p_family: '1', p_as_of: '', p_values: [] }),
    (id) => id,
  );
  expect(created.error).toMatchObject({ code: '42501' });
});

test.each([
  ['may not be changed', [{ id: '1' }], 'errors.noPermission'],
  ['somebody else has just deleted', [], 'errors.notFound'],
])('a write to a row that %s says so', async (_row, left, key) => {
  reply.mockImplementation(async (_input, options) =>
    answer(200, (options?.method ?? 'GET') === 'GET' ? left : [])(),
  );
  for (const outcome of [await updateRow('goals', '1', { name: 'Boat' }), await deleteRow('goals', '1')])
    expect(classifyDbError(outcome.error)).toEqual({ key });
});

test('the reason of a refused call is read on phones too, whose answers are not of the class Response', async () => {
  const refusal = { ok: false, status: 429, headers: new Headers(), json: async () => ({ status: 'quota' }) };
  reply.mockResolvedValue(refusal as never);
  expect(await replyOf('ai', {})).toEqual({ status: 'quota' });
});
