import { dayOf, hour, isOld, market } from '../_shared/prices.ts';
import { reply, serving } from '../_shared/serving.ts';

const refreshAfter = 3 * hour;

/** The latest prices and the closes of the last `days` days. */
export default serving(async (call) => {
  const days = Math.min(400, Math.max(1, Math.trunc(Number(call.body.days)) || 1));
  const { quotes, closes } = market(call);
  const latest = await quotes(refreshAfter);
  if (latest.length === 0) return reply({ status: 'error' }, 502);
  return reply({
    status: 'ok',
    quotes: latest.map(({ symbol, price, fetched_at }) => ({ symbol, price, fetchedAt: fetched_at })),
    daily: await closes(dayOf(Date.now() - days * 24 * hour)),
    partial: isOld(latest, refreshAfter),
  });
});
