import { isRecord, reply, serving } from '../_shared/serving.ts';
import { askModel, assetCategories } from './model.ts';
import { isDate, questionOf, type Question } from './question.ts';

const refusals: Record<string, number> = { disabled: 403, consent: 403, quota: 429, budget: 429 };

const amountOf = (value: unknown) => (typeof value === 'number' && value > 0 && value < 1e13 ? value : null);
const textOf = (value: unknown, length: number) =>
  typeof value === 'string' ? value.trim().slice(0, length) : '';

function entryOf(item: Record<string, unknown>, { wallets, categories }: Question) {
  const amount = amountOf(item.amount);
  const idIn = (list: { id: string }[], number: unknown) => list[Number(number) - 1]?.id ?? null;
  return (
    amount && {
      kind: item.kind === 'income' || item.kind === 'transfer' ? item.kind : 'expense',
      amount,
      wallet_id: idIn(wallets, item.wallet),
      to_wallet_id: idIn(wallets, item.to_wallet),
      category_id: idIn(categories, item.category),
      date: isDate(item.date) ? item.date : null,
      note: textOf(item.note, 200),
    }
  );
}

function assetOf(item: Record<string, unknown>) {
  const value = amountOf(item.value);
  const name = textOf(item.name, 80);
  return (
    value &&
    name && {
      name,
      value,
      category: assetCategories.find((category) => category === item.category) ?? 'Cash',
      start_date: isDate(item.start_date) ? item.start_date : null,
      note: textOf(item.note, 200),
    }
  );
}

/** Reads entries or assets out of a text or photo. Nothing of it is kept or logged. */
export default serving(async ({ body, database, settings, host }) => {
  if (!settings.CF_ACCOUNT_ID || !settings.CF_API_TOKEN) return reply({ status: 'not_configured' });
  const question = questionOf(body);
  if (!question) return reply({ status: 'invalid' }, 400);
  const ticket = await database.rpc('ai_ticket', { p_policy_version: question.policy });
  if (ticket.error) throw ticket.error;
  const status = String(ticket.data);
  if (status !== 'ok') return reply({ status }, refusals[status] ?? 403);

  const answer = await askModel(question, settings, host.fetch);
  if (!answer) return reply({ status: 'provider_error' }, 502);
  const items = answer
    .filter(isRecord)
    .map((item) => (question.action === 'assets' ? assetOf(item) : entryOf(item, question)))
    .filter((item) => item)
    .slice(0, 50);
  return reply({ status: 'ok', items });
}, 3_000_000);
