import { symbols } from '../_shared/price-sources.ts';
import { hour, market } from '../_shared/prices.ts';
import { reply, serving } from '../_shared/serving.ts';

const isCode = (code: unknown): code is string =>
  typeof code === 'string' && (code === 'USD' || symbols.includes(`USD${code}`));

/** How many units of one currency a unit of another is worth. */
export default serving(async (call) => {
  const { from, to } = call.body;
  if (!isCode(from) || !isCode(to) || from === to) return reply({ status: 'invalid' }, 400);
  const quotes = await market(call).quotes(hour);
  if (quotes.length === 0) return reply({ status: 'error' }, 502);

  const used = [from, to].filter((code) => code !== 'USD').map((code) => `USD${code}`);
  const found = quotes.filter(({ symbol }) => used.includes(symbol));
  if (found.length < used.length) return reply({ status: 'unavailable' });
  const perDollar = (code: string) => found.find(({ symbol }) => symbol === `USD${code}`)?.price ?? 1;
  return reply({
    status: 'ok',
    rate: Number((perDollar(to) / perDollar(from)).toPrecision(12)),
    fetchedAt: found.map((quote) => quote.fetched_at).toSorted()[0],
    source: 'market_quotes',
  });
});
