import { isRecord, notConfigured, reply, serving } from '../_shared/serving.ts';
import { askModel, assetCategories } from './model.ts';
import { pastDateOf, questionOf, type Question } from './question.ts';
import { entriesOf } from './receipt.ts';

const refusals: Record<string, number> = {
  disabled: 403,
  consent: 403,
  quota: 429,
  budget: 429,
  not_configured: 200,
  provider_error: 502,
};

/** "VNĐ" and "$" are written for one's own currency, too. */
const isForeign = (currency: unknown, own: string) =>
  currency !== own && /^(?:other|[A-Z]{3})$/.test(String(currency));
const amountOf = (value: unknown) => (typeof value === 'number' && value > 0 && value < 1e13 ? value : null);
/** Without what no column takes: control characters, and half an emoji, which a cut may leave. */
const textOf = (value: unknown, length: number) =>
  typeof value === 'string' || typeof value === 'number'
    ? String(value)
        .trim()
        .slice(0, length)
        .replace(/\p{Surrogate}|[^\P{Control}\s]/gu, '')
        .trim()
    : '';

function entryOf(item: Record<string, unknown>, { action, wallets, categories, today }: Question) {
  const amount = amountOf(item.amount);
  const idIn = (list: { id: string }[], number: unknown) => list[Number(number) - 1]?.id ?? null;
  return (
    amount && {
      // A text printed on a receipt must not move money between the person's wallets.
      kind: action === 'txns' && (item.kind === 'income' || item.kind === 'transfer') ? item.kind : 'expense',
      amount,
      wallet_id: idIn(wallets, item.wallet),
      to_wallet_id: action === 'txns' ? idIn(wallets, item.to_wallet) : null,
      category_id: idIn(categories, item.category),
      date: pastDateOf(item.date, today),
      note: textOf(item.note, 200),
    }
  );
}

function assetOf(item: Record<string, unknown>, { today }: Question) {
  const value = amountOf(item.value);
  const name = textOf(item.name, 80);
  return (
    value &&
    name && {
      name,
      value,
      category: assetCategories.find((category) => category === item.category) ?? 'Cash',
      start_date: pastDateOf(item.start_date, today),
      note: textOf(item.note, 200),
    }
  );
}

/** Reads entries or assets out of a text or photo. Nothing of it is kept or logged. */
export default serving(async ({ body, database, settings, host }) => {
  if (!settings.CF_ACCOUNT_ID || !settings.CF_API_TOKEN)
    return notConfigured(settings, ['CF_ACCOUNT_ID', 'CF_API_TOKEN']);
  const question = questionOf(body);
  if (!question) return reply({ status: 'invalid' }, 400);
  const ticket = await database.rpc('ai_ticket', { p_policy_version: question.policy });
  if (ticket.error) throw ticket.error;
  const status = String(ticket.data);
  if (status !== 'ok') return reply({ status }, refusals[status] ?? 403);

  const answer = await askModel(question, settings, host.fetch);
  if (typeof answer === 'string') return reply({ status: answer }, refusals[answer]);
  const found = answer
    .filter(isRecord)
    .flatMap((item) => (question.action === 'receipt' ? entriesOf(item, question.currency) : [item]))
    .map((item) => {
      if (isForeign(item.currency, question.currency)) return null;
      return question.action === 'assets' ? assetOf(item, question) : entryOf(item, question);
    });
  const items = found.filter((item) => item);
  return reply({ status: 'ok', items, left_out: found.length - items.length });
}, 3_000_000);
