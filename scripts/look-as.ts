import { fillHousehold } from '../e2e/full-household.ts';
import { PRICES } from '../e2e/market-prices.ts';
import { call, newHousehold } from '../e2e/people.ts';
import type { TestBackend } from '../local-backend/testing.ts';

/** Its records are in đồng; an uneven rate leaves cents, and amounts that cannot be halved. */
async function fullHousehold(backend: TestBackend, currency: string, role?: 'basic' | 'viewer') {
  const people = await fillHousehold(backend, await newHousehold(backend), role);
  const perDollar = Object.entries(PRICES).find(([symbol]) => symbol === `USD${currency}`)?.[1] ?? 1;
  if (currency !== 'VND')
    await call(people.owner.client, 'change_base_currency', {
      p_to: currency,
      p_rate: (PRICES.USDVND / perDollar) * 0.97,
    });
  return people;
}

/** As whom pictures are taken, by the name that `--as` takes. */
export async function personAs(as: string, backend: TestBackend, currency: string) {
  switch (as) {
    case 'demo':
    case 'nobody':
      return null;
    case 'empty':
      return newHousehold(backend, { currency });
    case 'owner':
      return (await fullHousehold(backend, currency)).owner;
    case 'partner':
    case 'full':
      return (await fullHousehold(backend, currency)).partner;
    case 'basic':
    case 'viewer':
      return (await fullHousehold(backend, currency, as)).partner;
    default:
      throw new Error(`--as takes owner, partner, full, basic, viewer, empty, demo or nobody, not "${as}".`);
  }
}
