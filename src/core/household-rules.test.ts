import { ownersByAsset } from './household-load';
import { applyPendingToAssets, applyPendingToLiabilities, EMPTY_PENDING, pendingAdjust } from './pending';
import type { Asset, Liability, Role } from './records';
import { canEditEntry, canManage, canWrite, isOwnerRole } from './roles';

test.each<[Role | null, boolean, boolean, boolean]>([
  ['owner', true, true, true],
  ['full', true, true, false],
  ['basic', true, false, false],
  ['viewer', false, false, false],
  [null, false, false, false],
])('%s may write: %s, manage: %s, own: %s', (role, write, manage, own) => {
  expect([canWrite(role), canManage(role), isOwnerRole(role)]).toEqual([write, manage, own]);
});

const now = Date.parse('2025-03-09T12:00:00Z');
const recorded = (createdBy: string | null, createdAt: string | null) => ({ createdBy, createdAt });

test.each([
  ['owner', recorded(null, null), 'me', true],
  ['full', recorded('other', '2001-01-01T00:00:00Z'), 'me', true],
  ['basic', recorded('me', '2025-03-08T12:01:00Z'), 'me', true],
  ['basic', recorded('me', '2025-03-08T12:00:00Z'), 'me', false],
  ['basic', recorded('other', '2025-03-09T11:00:00Z'), 'me', false],
  ['basic', recorded('me', 'soon'), 'me', false],
  ['basic', recorded('me', null), 'me', false],
  ['basic', recorded(null, '2025-03-09T11:00:00Z'), null, false],
  ['viewer', recorded('me', '2025-03-09T11:00:00Z'), 'me', false],
] as const)('%s edits %j: %s', (role, stamp, userId, may) => {
  expect(canEditEntry(role, stamp, userId, now)).toBe(may);
});

const asset = (id: string, current_value: number, principal: number) =>
  ({
    id,
    current_value,
    principal,
    value_adjustment: current_value - principal,
    foreign_amount: null,
  }) as Asset;

const flow = (asset_id: string, type: 'In' | 'Out', amount: number, cost_basis_delta: number | null) => ({
  asset_id,
  type,
  amount,
  cost_basis_delta,
});

test('live assets leave out the entries still to come', () => {
  const assets = [
    asset('in', 1100, 1000),
    asset('out', 950, 900),
    asset('even', 5, 5),
    asset('cents', 0.3, 0),
    asset('dearer', 0, 0),
  ];
  const pending = pendingAdjust([
    flow('in', 'In', 100, 100),
    flow('out', 'Out', 50, null),
    flow('even', 'In', 0.3, 0.3),
    flow('even', 'Out', 0.1, -0.1),
    flow('even', 'Out', 0.2, -0.2),
    flow('cents', 'In', 0.1, null),
    { ...flow('dearer', 'Out', 120, -100), raised: 20 },
  ]);
  const live = applyPendingToAssets(assets, pending);
  expect(live.map((one) => [one.current_value, one.principal, one.value_adjustment])).toEqual([
    [1000, 900, 100],
    [1000, 900, 100],
    [5, 5, 0],
    [0.2, 0, 0.2],
    [100, 100, 0],
  ]);
  expect(live[2]).toBe(assets[2]);
  expect(applyPendingToAssets(assets, EMPTY_PENDING)).toBe(assets);
});

test('a foreign asset holds today what has already been bought', () => {
  const dollars = { ...asset('dollars', 154.8, 154.8), foreign_amount: 0.3 };
  const pending = pendingAdjust([
    { ...flow('dollars', 'In', 25.8, 25.8), foreign_amount: 0.2 },
    { ...flow('dollars', 'Out', 50, -50), foreign_amount: 0.4 },
  ]);
  expect(applyPendingToAssets([dollars], pending)[0]).toMatchObject({
    current_value: 179,
    foreign_amount: 0.5,
  });
  // Bought and sold for the same money at different rates.
  const exchanged = pendingAdjust([
    { ...flow('dollars', 'In', 50, 50), foreign_amount: 0.5 },
    { ...flow('dollars', 'Out', 50, -50), foreign_amount: 0.4 },
  ]);
  expect(applyPendingToAssets([dollars], exchanged)[0]).toEqual({ ...dollars, foreign_amount: 0.2 });
});

test('of a payment to come only the principal part is still owed, and what will be borrowed is not yet', () => {
  const debts = ['paid', 'charged', 'lent'].map(
    (id) => ({ id, current_balance: 5000, original_amount: 6000 }) as Liability,
  );
  const pending = pendingAdjust(
    [],
    [
      { liability_id: 'paid', direction: 'Payment', amount: 1000, interest: 200 },
      { liability_id: 'charged', direction: 'Charge', amount: 300, interest: null },
      { liability_id: 'lent', direction: 'Charge', amount: 300, interest: null, borrowed: true },
      { liability_id: 'lent', direction: 'Payment', amount: 300, interest: null },
    ],
  );
  const live = applyPendingToLiabilities(debts, pending);
  expect(live.map((debt) => [debt.current_balance, debt.original_amount])).toEqual([
    [5800, 6000],
    [4700, 6000],
    [5000, 5700],
  ]);
});

test('co-owners count before the sole owner', () => {
  const owned = (id: string, owner_id: string | null) => ({ id, owner_id }) as Asset;
  const owners = ownersByAsset(
    [owned('both', 'ann'), owned('sole', 'ann'), owned('shared', null)],
    [
      { asset_id: 'both', member_id: 'ben' },
      { asset_id: 'both', member_id: 'ann' },
    ],
  );
  expect(owners).toEqual({ both: ['ben', 'ann'], sole: ['ann'], shared: [] });
});
