import { asset } from '@/core/jest-rows';
import type { Asset } from '@/core/records';
import { fixToday } from '@/core/today';

import { type AssetForm, assetChangesOf, assetFormOf, ownersIn } from './asset-form';
import type { AssetChanges } from './asset-requests';

afterEach(() => fixToday());

const savings: Partial<Asset> = {
  name: 'Savings',
  notes: 'In the safe',
  currency: 'VND',
  category: 'Savings',
  start_date: '2024-05-01',
  avatar_url: 'a1.jpg',
};
const dollars: Partial<Asset> = { ...savings, category: 'ForeignCurrency', currency: 'USD' };

test.each<[string, Partial<Asset>, Partial<AssetForm>, AssetChanges]>([
  ['nothing', savings, { name: ' Savings ', brand: ' ' }, {}],
  ['a text taken away', savings, { note: '', name: 'Deposit' }, { notes: null, name: 'Deposit' }],
  ['the picture taken away', savings, { image: { kind: 'default' } }, { avatar_url: null }],
  ['a photo, which is stored on its own', savings, { image: { kind: 'upload', base64: '/9j/' } }, {}],
  [
    'another type, which brings its currency along',
    savings,
    { category: 'ForeignCurrency', fxCurrency: 'EUR' },
    { category: 'ForeignCurrency', currency: 'EUR' },
  ],
  [
    'a type without a currency of its own',
    dollars,
    { category: 'Cash' },
    { category: 'Cash', currency: 'VND' },
  ],
  ['only the currency', dollars, { fxCurrency: 'JPY' }, { currency: 'JPY' }],
  [
    'nothing, of foreign currency that is the base currency',
    { ...dollars, currency: 'VND' },
    { note: 'x' },
    { notes: 'x' },
  ],
  ['nothing, while no start was known', { ...savings, start_date: null }, {}, { start_date: '2025-03-09' }],
])('an edit of %s sends just that', (_case, record, edit, changes) => {
  fixToday('2025-03-09');
  const stored = asset('a1', 100, record);
  const opened = assetFormOf(stored, ['lan'], 'VND');
  expect(JSON.parse(JSON.stringify(assetChangesOf({ ...opened, ...edit }, opened, stored, 'VND')))).toEqual(
    changes,
  );
});

test('somebody who has left the household owns nothing more', () => {
  const members = [{ id: 'lan' }, { id: 'minh' }];
  expect(ownersIn({ shared: false, ownerIds: ['minh', 'gone'] }, members)).toEqual(['minh']);
  expect(ownersIn({ shared: true, ownerIds: ['minh'] }, members)).toEqual([]);
});
