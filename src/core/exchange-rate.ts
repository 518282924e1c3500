import { useEffect, useState } from 'react';

import { useApp } from './app-state';
import { fieldOf, textIn } from './field-of';
import { replyOf } from './server-call';

type FxQuote = {
  /** Units of the target currency for one unit of the source currency. */
  rate: number;
  fetchedAt: string;
  source: string;
};

/** The pair has no price; no price source is set up; anything else. */
type FxFail = 'unavailable' | 'not_configured' | 'error';
export type FxResult = { ok: true; quote: FxQuote } | { ok: false; fail: FxFail };

const FX_CLIENT_TTL_MS = 300_000;

const quotes = new Map<string, { quote: FxQuote; storedAt: number }>();

export function parseFxReply(reply: unknown): FxResult {
  const status = fieldOf(reply, 'status');
  if (status === 'unavailable' || status === 'not_configured') return { ok: false, fail: status };
  const rate = fieldOf(reply, 'rate');
  const fetchedAt = textIn(reply, 'fetchedAt');
  if (
    status !== 'ok' ||
    typeof rate !== 'number' ||
    !Number.isFinite(rate) ||
    rate <= 0 ||
    fetchedAt === null
  )
    return { ok: false, fail: 'error' };
  return { ok: true, quote: { rate, fetchedAt, source: textIn(reply, 'source') ?? '' } };
}

/** Never rejects. */
export async function fetchFxRate(from: string, to: string): Promise<FxResult> {
  if (from === to)
    return { ok: true, quote: { rate: 1, fetchedAt: new Date().toISOString(), source: 'identity' } };
  const pair = from + to;
  const known = quotes.get(pair);
  if (known && Date.now() - known.storedAt < FX_CLIENT_TTL_MS) return { ok: true, quote: known.quote };
  const result = parseFxReply(await replyOf('fx-rate', { from, to }));
  if (result.ok) quotes.set(pair, { quote: result.quote, storedAt: Date.now() });
  return result;
}

type Asked = { request: string; result: FxResult };

/** The reference rate of a pair; asks nothing in the demo, signed out, or while `enabled` is false. */
export function useFxQuote(from: string | null, to: string, enabled: boolean) {
  const { demo, session } = useApp();
  const [tries, setTries] = useState(0);
  const [asked, setAsked] = useState<Asked | null>(null);
  const active = enabled && !!from && from !== to && !demo && !!session;
  const request = active ? `${from}${to}${tries}` : null;
  useEffect(() => {
    if (!from || !request) return;
    let late = false;
    void fetchFxRate(from, to).then((result) => {
      if (!late) setAsked({ request, result });
    });
    return () => {
      late = true;
      setAsked(null);
    };
  }, [from, to, request]);
  const result = asked && asked.request === request ? asked.result : null;
  return {
    quote: result?.ok ? result.quote : null,
    loading: active && !result,
    fail: result && !result.ok ? result.fail : null,
    retry: () => setTries((count) => count + 1),
  };
}

/** The amount in the base currency; 0 when there is no amount or no rate. */
export function fxBaseAmount(foreign: number, rate: number, decimals: number): number {
  if (!(Number.isFinite(foreign) && Number.isFinite(rate) && foreign > 0 && rate > 0)) return 0;
  const scale = 10 ** decimals;
  return Math.round((foreign * rate + Number.EPSILON) * scale) / scale;
}

/** Fills a field from a quote without ever replacing what the person typed; null leaves the field alone. */
export function fxAutofillStep(
  field: string,
  lastAuto: string | null,
  next: string | null,
): { value: string; lastAuto: string | null } | null {
  if (field.trim() !== '' && field !== lastAuto) return null;
  if (next !== null) return { value: next, lastAuto: next };
  // A figure whose quote is gone is taken away again.
  return lastAuto !== null && field === lastAuto ? { value: '', lastAuto: null } : null;
}
