import { category, wallet } from './jest-rows';
import { START } from './ledger-state';
import { createHfView, type HfOperations } from './ledger-value';
import type { MemberRole } from './records';
import { walletLists } from './wallet-requests';
import {
  filterableCategories,
  getViewWallet,
  inWallet,
  resolveWalletView,
  scopeMapOf,
  setViewWallet,
  walletPickOrder,
  walletRoleOf,
} from './wallets';

const wallets = [
  wallet('b1', { owner_id: 'bo', shared: true }),
  wallet('own'),
  wallet('ours', { shared: true }),
  wallet('b2', { owner_id: 'bo', shared: true }),
  wallet('c1', { owner_id: 'cy' }),
];

test.each([
  ['all', 'all', null, 'b1 own ours b2 c1 old'],
  ['all-private', 'all-private', null, 'own old'],
  ['all-shared', 'all-shared', null, 'b1 ours b2 c1'],
  ['b2', 'b2', 'b2', 'b2'],
  ['old', 'all', null, 'b1 own ours b2 c1 old'],
])('the view "%s" shows its wallets, and those archived', (stored, view, picked, ids) => {
  const archived = [wallet('old', { archived_at: '2025-03-09T10:00:00Z' })];
  const shown = resolveWalletView(wallets, archived, stored, 'me');
  expect([shown.view, shown.picked?.id ?? null, shown.scope.map(({ id }) => id).join(' ')]).toEqual([
    view,
    picked,
    ids,
  ]);
});

test('what went through a shared wallet stays part of the past for others, too, once its owner archives it', () => {
  const joint = wallet('joint', { owner_id: 'bo', shared: true, archived_at: '2025-03-09T10:00:00Z' });
  const right = { wallet_id: 'joint', user_id: 'me', role: 'full' } as const;
  const figures = { version: null, ofWallets: new Map([['joint', { balance: 5, scheduled: 0 }]]) };
  const { wallets: open, archived } = walletLists([joint], figures, [right], 'me');
  const me = { ...START, person: { id: 'me' }, wallets: open, archivedWallets: archived };
  expect(createHfView({} as HfOperations)(me)).toMatchObject({
    wallets: [],
    scope: [{ id: 'joint', my_role: 'view' }],
    scopeBalance: 0,
    archivedWallets: [], // Only its owner opens it again.
  });
});

test('a view without wallets stays empty, and the choice is kept for each person', async () => {
  expect(resolveWalletView([wallet('own')], [], 'all-shared', 'me')).toMatchObject({
    view: 'all-shared',
    scope: [],
  });
  await setViewWallet('me', 'b2');
  expect([await getViewWallet('me'), await getViewWallet('bo')]).toEqual(['b2', 'all']);
});

test('wallets are offered private first, then by owner from the person on', () => {
  expect(walletPickOrder(wallets, 'me').map(({ wallet: { id }, group }) => `${group} ${id}`)).toEqual([
    'private own',
    'me ours',
    'bo b1',
    'bo b2',
    'cy c1',
  ]);
});

test.each<[string, boolean, 'bank' | 'credit_card', MemberRole | undefined, string]>([
  ['me', false, 'credit_card', undefined, 'owner'],
  ['bo', false, 'bank', 'full', 'view'],
  ['bo', true, 'credit_card', 'full', 'view'],
  ['bo', true, 'bank', 'add', 'add'],
  ['bo', true, 'bank', 'view', 'view'],
  ['bo', true, 'bank', undefined, 'view'],
])(
  'a wallet of %s, shared %p, a %s, with the right "%s" gives "%s"',
  (owner_id, shared, kind, given, role) => {
    expect(walletRoleOf({ owner_id, shared, kind }, 'me', given)).toBe(role);
  },
);

test('a category follows the wallets of its parent', () => {
  const scopes = scopeMapOf([
    { category_id: 'home', wallet_id: 'own' },
    { category_id: 'rent', wallet_id: 'b1' },
    { category_id: 'salary', wallet_id: 'b1' },
  ]);
  const [home, rent] = [category('home'), category('rent', { parent_id: 'home' })];
  const salary = category('salary', { owner_id: null });
  expect(scopes.get('home')).toEqual(['own']);
  expect(
    [home, rent, salary].map((item) => [inWallet(item, 'own', scopes), inWallet(item, 'b1', scopes)]),
  ).toEqual([
    [true, false],
    [true, false],
    [true, true],
  ]);
  expect([inWallet(rent, null, scopes), inWallet(home, 'b1', new Map([['home', []]]))]).toEqual([true, true]);

  const theirs = [
    category('fun', { owner_id: 'bo' }),
    category('film', { owner_id: 'bo', parent_id: 'fun' }),
  ];
  const offered = (used: (string | null)[]) =>
    filterableCategories([home, rent, salary, ...theirs], 'me', used, 'b1', scopes).map(({ id }) => id);
  expect(offered([null, 'gone'])).toEqual(['salary']);
  expect(offered(['film', 'rent'])).toEqual(['home', 'rent', 'salary', 'fun', 'film']);
});
