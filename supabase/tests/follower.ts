import assert from 'node:assert/strict';

import { type Access, day, type Row } from './database.ts';

type Answer = {
  version: Row;
  changed: string[] | null;
  entries: Record<string, unknown[] | null>;
  wallets: Record<string, [number, number]>;
};

/** A device that asks for what changed since it last asked, and must hold what somebody who reads everything gets. */
export function follow({ asPerson, call }: Access, person: string) {
  const held = new Map<string, unknown[]>();
  let version: Row = {};
  let last: Promise<unknown> = Promise.resolve();

  const read = (since: Row) =>
    call<Answer>(person, 'hf_entries', {
      p_device: { today: day(), ...since },
      p_from: '0001-01-01',
      p_to: '9999-12-31',
    });
  const rowsOf = ({ entries }: Answer) =>
    new Map(
      (entries.id ?? []).map((id, index) => [
        id as string,
        Object.entries(entries).map(([name, column]) => {
          if (name === 'ids') return null;
          const isShared = /^(owner|wallet|to_wallet|category)_id$/.test(name);
          return (isShared ? entries.ids?.[Number(column?.[index]) - 1] : column?.[index]) ?? null;
        }),
      ]),
    );

  async function ask() {
    const answer = await read(version);
    const rows = rowsOf(answer);
    const unknown = answer.changed?.filter((id) => !held.has(id) && !rows.has(id)) ?? [];
    for (const id of answer.changed ?? held.keys()) held.delete(id);
    for (const [id, row] of rows) held.set(id, row);
    version = answer.version;
    return { changed: answer.changed, unknown };
  }

  return {
    /** One after the other, however many ask. */
    catchUp() {
      const answer = last.then(ask);
      last = answer;
      return answer;
    },
    async check() {
      await last;
      const whole = await read({});
      assert.deepEqual(
        [...held].toSorted(([a], [b]) => (a < b ? -1 : 1)),
        [...rowsOf(whole)].toSorted(([a], [b]) => (a < b ? -1 : 1)),
      );
      await asPerson(person, async (query) => {
        const seen = await query<{ id: string }>('select id from hf_transactions');
        assert.deepEqual(new Set(held.keys()), new Set(seen.map(({ id }) => id)));
        const balances = await query<{ wallet_id: string; balance: number }>(
          'select * from hf_wallet_balances',
        );
        assert.deepEqual(
          new Map(
            Object.entries(whole.wallets).map(([id, [now, later]]) => [
              id,
              Math.round((now + later) * 100) / 100,
            ]),
          ),
          new Map(balances.map(({ wallet_id, balance }) => [wallet_id, balance])),
        );
      });
    },
  };
}
