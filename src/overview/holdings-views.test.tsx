/*
 * Opens the asset and type views over small households and checks which sentence explains the
 * empty list.
 */
import { screen } from '@testing-library/react-native';

import type { AppValue } from '@/core/app-value';
import { asset } from '@/core/jest-rows';
import { openTestScreen } from '@/shell/jest-screen';

import { NO_FILTER } from './holdings-lists';
import { AssetsView, TypesView } from './holdings-views';

const held = asset('gold', 100);
const sold = { ...held, status: 'Closed' as const };

// In the last case the query fits nothing while one asset is still active, so the filter gets the
// blame and not the closed asset.
it.each<[string, AppValue['liveAssets'], string, RegExp]>([
  ['never had any', [], '', /^No assets yet/],
  ['has closed them all', [sold], '', /^All assets are closed/],
  ['has some that do not match', [held, sold], 'zzz', /match the filter/],
])('tells a household that %s why no asset is listed', async (_case, liveAssets, query, line) => {
  const list = { filter: { ...NO_FILTER, query }, closedOpen: false, onClosedToggle: () => {} };
  // Each screen is unmounted before the next opens, so the sentence can't be found on the earlier
  // one.
  for (const View of [AssetsView, TypesView]) {
    await openTestScreen(<View {...list} />, { app: { liveAssets } });
    expect(screen.getByText(line)).toBeOnTheScreen();
    await screen.unmount();
  }
});
