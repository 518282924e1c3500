import type { NumberLocale } from './language';
import { formatRateInput } from './number-format';
import { defaultRateDir, type RateDir, rpcRateOf, typedOf } from './rate-direction';
import { parseRateInput } from './typed-numbers';

/** Amounts in `from` are to become amounts in `to`. */
export type CurrencyPair = { from: string; to: string };

/** What stands in the box for an exchange rate that converts a ledger. */
export type TypedRate = {
  text: string;
  /** The text that the app wrote itself, with the exact number behind it. */
  filled: { text: string; value: number } | null;
  /** Null until the person picks one. */
  direction: RateDir | null;
  /** How "25.000" is meant, once the person has said so; a corrected digit changes nothing about it. */
  reading: 'dec' | 'thousand' | null;
};

export const NO_RATE: TypedRate = { text: '', filled: null, direction: null, reading: null };

export type ReadRate = {
  direction: RateDir;
  /** The default one first. */
  directions: readonly RateDir[];
  /** Units of the old currency for one of the new; 0 when there is none. */
  serverRate: number;
  /** Both readings of a text that can be read two ways. */
  readings: { dec: number; thousand: number } | null;
  /** It can be read two ways, and nobody has said which is meant. */
  unclear: boolean;
};

export function readRate({ text, filled, direction, reading }: TypedRate, pair: CurrencyPair): ReadRate {
  const usual = defaultRateDir(pair.to, pair.from);
  const current = direction ?? usual;
  const own = filled !== null && filled.text === text;
  const { value, ambiguous, alt } = parseRateInput(text);
  const asked = ambiguous && !own;
  const typed = own ? filled.value : asked && reading === 'thousand' ? alt : value;
  return {
    direction: current,
    directions: usual === 'newUnit' ? ['newUnit', 'oldUnit'] : ['oldUnit', 'newUnit'],
    serverRate: rpcRateOf(typed ?? 0, current),
    readings: asked ? { dec: value ?? 0, thousand: alt ?? 0 } : null,
    unclear: asked && reading === null,
  };
}

function filledWith(
  rate: TypedRate,
  serverRate: number,
  direction: RateDir,
  locale: NumberLocale,
): TypedRate {
  const value = typedOf(serverRate, direction);
  const text = formatRateInput(value, locale);
  return { ...rate, text, filled: { text, value } };
}

/** A fetched rate never replaces what the person typed. */
export function withQuote(
  rate: TypedRate,
  quoted: number,
  pair: CurrencyPair,
  locale: NumberLocale,
): TypedRate {
  if (rate.text.trim() !== '' && rate.text !== rate.filled?.text) return rate;
  return filledWith(rate, quoted, readRate(rate, pair).direction, locale);
}

/** The same rate, asked for the other way round. */
export function withDirection(
  rate: TypedRate,
  direction: RateDir,
  pair: CurrencyPair,
  locale: NumberLocale,
): TypedRate {
  const read = readRate(rate, pair);
  if (direction === read.direction) return rate;
  const turned = { ...rate, direction };
  // A text that is not clear yet stays for the person to explain.
  return read.serverRate > 0 && !read.unclear
    ? filledWith(turned, read.serverRate, direction, locale)
    : turned;
}
