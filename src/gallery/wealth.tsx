import { useLocalSearchParams } from 'expo-router';

import Dashboard from '@/app/(tabs)/dashboard';
import Holdings from '@/app/(tabs)/holdings';
import { AppStandIn } from '@/core/app-stand-in';
import type { AppValue } from '@/core/app-value';
import { assetCategoryList } from '@/core/categories';
import type { Asset } from '@/core/records';
import { today } from '@/core/today';
import { makeDemo } from '@/demo/household';
import { ConfirmProvider } from '@/ui/confirm';
import { DemoAuthProvider } from '@/ui/demo';
import { ToastProvider } from '@/ui/toast';

const { household } = makeDemo(today());
const [first] = household.assets;

/**
 * Returns copies with the named fields multiplied and rounded to two decimals: 1,000,000 at
 * 1/26,000 becomes 38.46. A null in such a field counts as 0.
 */
const timesMoney = <T extends object>(rows: readonly T[], factor: number, names: readonly (keyof T)[]): T[] =>
  rows.map((row) => ({
    ...row,
    ...Object.fromEntries(names.map((name) => [name, Math.round(Number(row[name]) * factor * 100) / 100])),
  }));

/**
 * A missing family stays as it is. Assets with a foreign amount are marked EUR whatever currency
 * is asked for.
 */
const inMoney = (factor: number, currency: string): Partial<AppValue> => ({
  family: household.family && { ...household.family, base_currency: currency },
  assets: timesMoney(household.assets, factor, ['current_value', 'principal']).map((asset) => ({
    ...asset,
    currency: asset.foreign_amount ? 'EUR' : currency,
  })),
  liabilities: timesMoney(household.liabilities, factor, ['current_balance', 'original_amount']),
  snapshots: timesMoney(household.snapshots, factor, ['net_worth', 'total_assets', 'total_liabilities']),
});

/**
 * Repeats the demo assets in turn under new ids and numbered names, and closes every ninth: 4 of
 * 40, 22 of 200. The household needs at least one asset, since a remainder by 0 is NaN and reading
 * the name would then throw while the module loads.
 */
const manyAssets = (count: number): Asset[] =>
  Array.from({ length: count }, (_, n) => ({
    ...household.assets[n % household.assets.length]!,
    id: `many-${n}`,
    name: `${household.assets[n % household.assets.length]!.name} ${n + 1}`,
    category: assetCategoryList[n % assetCategoryList.length]!,
    status: n % 9 === 8 ? 'Closed' : 'Active',
  }));

/**
 * The keys are the names `case` can take in the address. An unknown name finds nothing to spread
 * and shows the plain demo.
 */
const cases: Record<string, Partial<AppValue>> = {
  demo: {},
  one: { assets: first ? [first] : [], liabilities: [], snapshots: [], goals: [] },
  none: { assets: [], liabilities: [], snapshots: [], goals: [], goalAllocations: [] },
  forty: { assets: manyAssets(40) },
  'two-hundred': { assets: manyAssets(200) },
  owing: { assets: household.assets.slice(0, 4) },
  hidden: { hideBalances: true },
  usd: inMoney(1 / 26_000, 'USD'),
  long: inMoney(1800, 'VND'),
  loading: { assets: [], householdKnown: false, dataLoading: true },
  failed: { error: 'Could not load your data. Check your connection and try again.' },
  nothing: { family: null, householdKnown: false, error: 'Could not load your data.' },
  waiting: { family: null, householdKnown: false, dataLoading: true },
};

/** `/wealth?case=usd&screen=holdings&role=viewer` */
export default function Wealth() {
  const { case: name = 'demo', screen, role } = useLocalSearchParams<Record<string, string>>();
  // Any role but 'viewer', a missing one too, gets the rights to write, manage and own.
  const mayWrite = role !== 'viewer';
  const Screen = screen === 'holdings' ? Holdings : Dashboard;
  return (
    <AppStandIn
      key={name}
      {...household}
      demo
      canWrite={mayWrite}
      canManage={mayWrite}
      isOwner={mayWrite}
      {...cases[name]}
    >
      <ConfirmProvider>
        <ToastProvider>
          <DemoAuthProvider>
            <Screen />
          </DemoAuthProvider>
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>
  );
}
