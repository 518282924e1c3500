import { useCallback, useEffect, useState } from 'react';

import { useApp } from '@/core/app-state';
import { answerOf } from '@/core/server-call';
import { deviceKeys } from '@/core/storage';

import { type MarketAnswer, marketCurrencyOf, type MarketData, parseMarketReply } from './market-data';

/** How many days of closes the list asks for, and the history of one price. */
const MARKET_LIST_DAYS = 35;
export const MARKET_HISTORY_REQUEST_DAYS = 400;

const MARKET_CACHE_MS = 10 * 60_000;

/** The last good answers by their number of days. Prices are the same for everybody. */
const held = new Map<number, { at: number; data: MarketData }>();

/** Never rejects; `force` asks again although there is a fresh answer. */
async function fetchMarket(force: boolean, days: number): Promise<MarketAnswer> {
  const known = held.get(days);
  if (!force && known && Date.now() - known.at < MARKET_CACHE_MS) return { ok: true, data: known.data };
  const { body, httpStatus } = await answerOf('market-quotes', { days });
  const answer = parseMarketReply(body, httpStatus);
  if (answer.ok) held.set(days, { at: Date.now(), data: answer.data });
  return answer;
}

export type MarketQuotes = {
  /** The last good prices, also after a failure. */
  data: MarketData | null;
  loading: boolean;
  refreshing: boolean;
  fail: 'not_configured' | 'error' | null;
  refresh: () => void;
};

export function useMarketQuotes(days = MARKET_LIST_DAYS): MarketQuotes {
  const { session, demo } = useApp();
  const active = session !== null && !demo;
  const [data, setData] = useState(() => held.get(days)?.data ?? null);
  const [fail, setFail] = useState<MarketQuotes['fail']>(null);
  const [asked, setAsked] = useState(0);
  const [answered, setAnswered] = useState(0);

  useEffect(() => {
    if (!active) return;
    let late = false;
    void fetchMarket(asked > 0, days).then((answer) => {
      if (late) return;
      setAnswered(asked);
      if (answer.ok) setData(answer.data);
      setFail(answer.ok ? null : answer.fail);
    });
    return () => {
      late = true;
    };
  }, [active, asked, days]);

  const refresh = useCallback(() => {
    // The person sees that something happens.
    setFail(null);
    setAsked((times) => times + 1);
  }, []);

  return {
    data,
    loading: active && data === null && fail === null,
    refreshing: active && data !== null && answered < asked,
    fail,
    refresh,
  };
}

/** The currency that market prices are shown in: each person's own choice on this device, else the household's. */
export function useMarketCurrency() {
  const { session, baseCurrency } = useApp();
  const userId = session?.user.id;
  const [choice, setChoice] = useState<{ userId?: string; code: string | null }>({ code: null });
  const chosen = choice.userId === userId ? choice.code : null;

  useEffect(() => {
    if (userId === undefined) return;
    // A choice made while the stored one was being read holds.
    const take = (code: string | null) =>
      setChoice((now) => (now.userId === userId ? now : { userId, code: marketCurrencyOf(code) }));
    void deviceKeys.marketCurrency(userId).read().then(take);
  }, [userId]);

  function choose(code: string) {
    setChoice({ userId, code });
    // Without storage the choice holds until the app is closed.
    if (userId !== undefined)
      deviceKeys
        .marketCurrency(userId)
        .write(code)
        .catch(() => {});
  }

  return [chosen ?? baseCurrency, choose] as const;
}
