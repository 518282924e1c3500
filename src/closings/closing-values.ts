import { exact } from '@/core/exact';
import type { PendingAdjustments } from '@/core/pending';
import type { Asset } from '@/core/records';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import { mayBeMoved, seemsMoved } from '@/ledger/value-rules';

import { storedValueFromToday } from './closing-rules';

type Texts = Readonly<Record<string, string>>;

/** What the value fields held at first and hold now, by asset id. Null until there were assets to fill in. */
type ClosingValues = { prefilled: Texts; current: Texts } | null;

/**
 * Fills in today's values. A later reload brings new ones to the fields that nobody has edited, so that an entry made
 * elsewhere meanwhile does not turn into a loss; an asset that came later stays blank.
 */
export function withLiveValues(
  values: ClosingValues,
  assets: readonly Asset[],
  pending: PendingAdjustments,
  decimals: number,
): ClosingValues {
  if (assets.length === 0) return values;
  const prefilled = { ...values?.prefilled };
  const current = { ...values?.current };
  for (const { id, current_value } of assets) {
    const live = moneyInputFromNumber(exact(current_value - (pending.value[id] ?? 0)), decimals);
    const untouched = values === null || (id in prefilled && current[id] === prefilled[id]);
    if (untouched) prefilled[id] = current[id] = live;
  }
  return { prefilled, current };
}

/** The assets whose typed value is another number than the one filled in before. */
export function editedAssetIds(values: ClosingValues): ReadonlySet<string> {
  const { prefilled = {}, current = {} } = values ?? {};
  const numberIn = (text = '') => moneyInputToNumber(text);
  return new Set(Object.keys(prefilled).filter((id) => numberIn(prefilled[id]) !== numberIn(current[id])));
}

/**
 * Only what was typed: for every other asset the records are newer than this screen. `confirmed` names those of which
 * somebody typed the value that was there.
 */
export function valuesToSend(
  values: ClosingValues,
  assets: readonly Asset[],
  pending: PendingAdjustments,
  confirmed: ReadonlySet<string> = new Set(),
) {
  if (!values) return [];
  const edited = editedAssetIds(values);
  return assets
    .filter(({ id }) => edited.has(id) || confirmed.has(id) || !(id in values.prefilled))
    .map(({ id }) => ({
      asset_id: id,
      value: storedValueFromToday(moneyInputToNumber(values.current[id] ?? ''), pending.value[id] ?? 0),
    }));
}

/** The assets with the typed values in place of the stored ones; those without a value are left out. */
export function withTypedValues(
  assets: readonly Asset[],
  values: ClosingValues,
  pending: PendingAdjustments,
): Asset[] {
  return assets.flatMap((asset) => {
    const typed = values?.current[asset.id]?.trim();
    if (!typed) return [];
    const value = storedValueFromToday(moneyInputToNumber(typed), pending.value[asset.id] ?? 0);
    return { ...asset, current_value: value, value_adjustment: exact(value - asset.principal) };
  });
}

/**
 * Of each asset whose typed value may differ by money that was put in or taken out, whether it does, or else gained or lost: as
 * somebody chose, or as it seems.
 */
export function movedOf(
  values: ClosingValues,
  liveAssets: readonly Asset[],
  chosen: Readonly<Record<string, boolean>>,
  baseCurrency: string,
  today: string,
): ReadonlyMap<string, boolean> {
  return new Map(
    liveAssets.flatMap((asset) => {
      const typed = values?.current[asset.id]?.trim();
      const value = typed ? moneyInputToNumber(typed) : asset.current_value;
      if (!mayBeMoved(asset, value, baseCurrency)) return [];
      return [[asset.id, chosen[asset.id] ?? seemsMoved(asset, value, today)]];
    }),
  );
}

/** What assets were worth on a day, as somebody has put it right. */
export const correctedValues = (texts: Texts) =>
  Object.entries(texts).map(([asset_id, text]) => ({ asset_id, value: moneyInputToNumber(text) }));
