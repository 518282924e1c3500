import { supabase } from '@/core/backend';
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import type { Wallet } from '@/spending/records';
import { archiveWallet, fetchWallets } from '@/spending/wallet-requests';

import { NEW_WALLET, type WalletForm, walletFormOf } from './wallet-form';
import { type CardChoice, type StoredWallet, storeWallet } from './wallet-saving';

let home: TestHousehold;

beforeAll(async () => {
  home = await startHousehold();
});

afterAll(() => home.close());

afterEach(async () => {
  for (const { id } of await walletsNow()) await given(archiveWallet(id));
});

const photo = { kind: 'upload', base64: btoa('a small picture') } as const;
const noCard: CardChoice = { mode: 'none' };

const walletsNow = async (): Promise<readonly Wallet[]> => (await given(fetchWallets(home.userId))).wallets;

/** Until the returned function is called, requests whose address holds this part get no answer. */
function cutOff(part: string) {
  const through = globalThis.fetch;
  globalThis.fetch = (input, options) =>
    new Request(input).url.includes(part) ? Promise.reject(new Error('cut off')) : through(input, options);
  return () => {
    globalThis.fetch = through;
  };
}

test.each([
  ['a wallet', { ...NEW_WALLET, name: 'Cash', opening: '12.5', image: photo }, noCard],
  [
    'a card with a debt of its own',
    { ...NEW_WALLET, name: 'Visa', kind: 'credit_card', opening: '80', shared: true, image: photo },
    { mode: 'new', terms: {} },
  ],
] satisfies [string, WalletForm, CardChoice][])(
  '%s whose photo was not stored is one wallet still when it is saved again',
  async (_, form, card) => {
    const made: StoredWallet[] = [];
    const reconnect = cutOff('/storage/');
    const { error } = await storeWallet(null, form, card, (wallet) => void made.push(wallet));
    reconnect();
    expect(error).not.toBeNull();
    expect(await walletsNow()).toHaveLength(1);

    await given(storeWallet(made[0]!, form, card, () => {}));
    const [after, ...others] = await walletsNow();
    expect(others).toEqual([]);
    expect(after).toMatchObject({
      id: made[0]!.id,
      name: form.name,
      shared: form.shared,
      avatar_url: expect.stringContaining(made[0]!.id),
      balance: form.kind === 'credit_card' ? -80 : 12.5,
    });
  },
);

test('a new card is shared although making a card says nothing of sharing', async () => {
  const form: WalletForm = { ...NEW_WALLET, name: 'Visa', kind: 'credit_card', shared: true };
  await given(storeWallet(null, form, noCard, () => {}));
  expect(await walletsNow()).toMatchObject([{ name: 'Visa', shared: true }]);
});

test('only what was changed is written, and removing the photo is one change', async () => {
  const form: WalletForm = { ...NEW_WALLET, name: 'Bank', opening: '40', image: photo, shared: true };
  await given(storeWallet(null, form, noCard, () => {}));
  const [row] = await walletsNow();
  const opened = walletFormOf(row!, 2);
  const store = (changed: Partial<WalletForm>) =>
    given(storeWallet({ id: row!.id, form: opened }, { ...opened, ...changed }, noCard, () => {}));
  // Another window renames it and shares it no more, while this one sleeps.
  await store({ name: 'Savings', shared: false });
  await store({ image: { kind: 'default' }, excludeFromTotal: true });
  expect(await walletsNow()).toMatchObject([
    { name: 'Savings', shared: false, avatar_url: null, exclude_from_total: true, opening_balance: 40 },
  ]);
});

test('a new photo outlives the removal of the former one that comes before the wallet names it', async () => {
  await given(storeWallet(null, { ...NEW_WALLET, name: 'Cash' }, noCard, () => {}));
  const [row] = await walletsNow();
  const photos = supabase.storage.from('avatars');
  const through = globalThis.fetch;
  let removed: unknown = null;
  globalThis.fetch = async (input, options) => {
    if (new Request(input).url.includes('hf_save_wallet')) {
      globalThis.fetch = through;
      removed = (await photos.remove([`${row!.id}.jpg`])).data;
    }
    return through(input, options);
  };
  const opened = walletFormOf(row!, 2);
  await given(storeWallet({ id: row!.id, form: opened }, { ...opened, image: photo }, noCard, () => {}));
  expect(removed).toHaveLength(1);
  expect((await photos.download(`${row!.id}.jpg`)).error).toBeNull();
});
