import { onDeparture } from './departure';
import { randomId } from './random-id';
import { addressOf } from './requests';
import { today } from './today';

// A write whose answer got lost may be stored all the same, and people then save again. So each write carries a key, and
// the same write sent again the same one: the database stores no key twice (private.note_write) and tells what it answered
// the first time. No caller has to think of it. Writes are the same when method, address and body are.

const REST = '/rest/v1/';

type Transport = typeof fetch;
type OpenWrite = { key: string; sentAt: number };

/** The same write again after this time is a new one: a ticket home costs what the ticket there did. */
export const SAME_WRITE_MS = 30 * 60_000;

/** Writes that have no answer yet, those still running included: a second tap on "Save" means the first one. */
const open = new Map<string, OpenWrite>();
onDeparture(() => open.clear());

let shownCurrency: string | undefined;

/** Amounts are typed in this currency; the database refuses them when the household has moved to another one. */
export function nameBaseCurrency(currency: string | undefined) {
  shownCurrency = currency;
}

function openWrite(name: string): OpenWrite {
  const now = Date.now();
  for (const [other, { sentAt }] of open) if (now - sentAt >= SAME_WRITE_MS) open.delete(other);
  const write = open.get(name) ?? { key: randomId(), sentAt: now };
  write.sentAt = now;
  open.set(name, write);
  return write;
}

function withoutDevice(body: unknown): unknown {
  if (typeof body !== 'string' || !body.includes('"p_device"')) return body;
  const { p_device: _, ...content }: { p_device?: unknown } = JSON.parse(body);
  return content;
}

/** Sends writes to tables and server functions so that each is stored once. */
export function storedOnce(transport: Transport): Transport {
  return async (input, options) => {
    const url = addressOf(input);
    const method = options?.method ?? 'GET';
    if (!url.includes(REST) || method === 'GET' || method === 'HEAD') return transport(input, options);

    const name = JSON.stringify([method, url, withoutDevice(options?.body)]);
    const write = openWrite(name);
    const headers = new Headers(options?.headers);
    headers.set('X-Write-Key', write.key);
    headers.set('X-Today', today()); // The server takes it for "today": its own day may be another one.
    if (shownCurrency) headers.set('X-Base-Currency', shownCurrency);
    const response = await transport(input, { ...options, headers });
    const text = await response.text(); // An answer that breaks off is none.
    const stored = response.status === 409 && text.includes('"write_stored"');
    const answer = stored
      ? await firstAnswer(transport, url, headers, options?.signal)
      : withText(response, text);
    const known = stored ? answer.ok : hasDecided(answer.status);
    if (known && open.get(name) === write) open.delete(name);
    return answer;
  };
}

/** After a fault of the server nobody knows; and who is sent away before the database learns nothing of an earlier try. */
const hasDecided = (status: number) => status < 500 && ![401, 408, 429].includes(status);

const withText = (response: Response, text: string): Response =>
  Object.defineProperty(response, 'text', { value: async () => text, configurable: true });

/** What the database answered when it stored the write. */
async function firstAnswer(
  transport: Transport,
  url: string,
  sent: Headers,
  signal?: AbortSignal | null,
): Promise<Response> {
  const headers = new Headers({ 'Content-Type': 'application/json' });
  for (const name of ['apikey', 'Authorization']) headers.set(name, sent.get(name) ?? '');
  const response = await transport(`${url.slice(0, url.indexOf(REST))}${REST}rpc/stored_answer`, {
    method: 'POST',
    headers,
    body: JSON.stringify({ p_key: sent.get('X-Write-Key') }),
    signal,
  });
  const text = await response.text();
  const rows: unknown = response.ok && JSON.parse(text);
  const wantsOne = sent.get('Accept')?.includes('pgrst.object') && Array.isArray(rows);
  return withText(response, wantsOne ? JSON.stringify(rows[0]) : text);
}
