import { renderHook } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { asset } from '@/core/jest-rows';
import { makeDemo } from '@/demo/household';
import { OWNER_SHARED } from '@/household/owner-selection';

import { activeFilterCount, type AssetFilter, NO_ASSET_FILTER, useAssetFilter } from './asset-filter';

const { members } = makeDemo('2025-06-30').household;
const [minh, lan] = members.map(({ id }) => id) as [string, string];
const assets = [
  asset('Tiền mặt', 1),
  asset('Ring', 1, { category: 'Gold' }),
  asset('Bars', 1, { category: 'Gold' }),
];
const assetOwners = { Ring: [minh, lan], Bars: [lan] };

test.each<[Partial<AssetFilter>, number, string[]]>([
  [{}, 0, ['Tiền mặt', 'Ring', 'Bars']],
  [{ holder: OWNER_SHARED }, 1, ['Tiền mặt']],
  [{ holder: minh }, 1, ['Ring']],
  [{ category: 'Gold', query: 'lan' }, 1, ['Ring', 'Bars']],
  [{ query: 'tien' }, 0, ['Tiền mặt']],
  [{ holder: lan, category: 'Cash' }, 2, []],
])('%j counts as %i and leaves %j', async (given, count, names) => {
  const filter = { ...NO_ASSET_FILTER, ...given };
  const { result } = await renderHook(() => useAssetFilter(filter), {
    wrapper: ({ children }) => (
      <AppStandIn members={members} assetOwners={assetOwners}>
        {children}
      </AppStandIn>
    ),
  });
  expect(activeFilterCount(filter)).toBe(count);
  expect(assets.filter(result.current).map(({ name }) => name)).toEqual(names);
});
