import { onDeparture } from './departure';
import { formInFront } from './form-in-front';
import { randomId } from './random-id';
import { addressOf, isRead } from './requests';
import { createQueue } from './runs';
import { today } from './today';
import { saysBalance, type WriteKind, writeKindOf } from './write-kinds';

// A write whose answer got lost may be stored all the same, and people then save again. So each write carries a key, and
// the repeat of the same attempt the same one: the database stores no key twice (private.note_write) and tells what it
// answered the first time. No caller has to think of it.

const REST = '/rest/v1/';

/** Names the form of a write that the page in front does not tell from others. Only read here, never sent. */
export const FORM_HEADER = 'X-Form';

/**
 * A form that comes back until it is stored gives its writes their keys, by which it can ask later; the repeat of an attempt
 * keeps its first.
 */
export const KEY_HEADER = 'X-Write-Key';

type Transport = typeof fetch;

type OpenWrite = {
  key: string;
  /** Method and address. */
  target: string;
  content: string;
  form: string;
  /** The table or function, and the record if one is named; or the form that has a name. */
  subjects: readonly string[];
  kind: WriteKind;
  running: boolean;
  /** Another form has sent the same since, and was told if this one is stored. */
  retyped: boolean;
  /** Its form comes back, as nobody knows that it is stored. */
  returns: boolean;
  /** The keys of earlier tries that got no answer either, before their form was changed. */
  corrects: readonly string[];
};

/** Writes that have no answer yet, those still running included: a second tap on "Save" means the first one. */
let open: readonly OpenWrite[] = [];
onDeparture(() => {
  open = [];
});

/** By which the server can be asked whether it has stored what the form in front has sent, if no answer came. */
export const unansweredKeys = (): string[] =>
  open.flatMap(({ form, key, corrects }) => (form === formInFront() ? [key, ...corrects] : []));

/** Of a form that an earlier run of the app has sent in vain: were one of these still on its way, both would be stored. */
export function knowTries(form: string, keys: readonly string[]) {
  const sent = {
    form,
    target: '',
    content: '',
    subjects: [form],
    kind: 'adds',
    returns: true,
    corrects: [],
  } as const;
  open = [...open, ...keys.map((key) => ({ ...sent, key, running: false, retyped: false }))];
}

/** Such a form comes back no more: whoever saw no answer may type the same again. */
export function endReturns(form: string) {
  for (const write of open) if (write.form === form) write.returns = false;
}

/** The form of a debt leaves out what it finds stored by now, but not a balance that has changed again since. */
function isRestOf(sent: string, content: string): boolean {
  const former = JSON.parse(sent);
  return (
    saysBalance(content) &&
    Object.entries(JSON.parse(content)).every(([name, value]) => former[name] === value)
  );
}

let shownCurrency: string | undefined;

/** Amounts are typed in this currency; the database refuses them when the household has moved to another one. */
export function nameBaseCurrency(currency: string | undefined) {
  shownCurrency = currency;
}

/**
 * Whether a new record is the one that an earlier write adds, which may be stored by now: somebody has changed it because no
 * answer came, or closed its form and types it again, perhaps before there is one.
 */
function isMeantBy(
  former: OpenWrite,
  { form, target, content }: Pick<OpenWrite, 'form' | 'target' | 'content'>,
): boolean {
  if (former.kind !== 'adds') return false;
  if (former.form === form) return !former.running;
  if (former.returns && !former.running) return false; // Nobody has to type that again.
  return former.target === target && asTyped(former.content) === asTyped(content) && !former.retyped;
}

/** The attempt that this write repeats, or a new one; null for a write that may come twice. */
function attemptOf(method: string, url: string, sent: unknown, given: Headers): OpenWrite | null {
  const body = String(sent);
  const named = given.get(FORM_HEADER);
  const { pathname, searchParams } = new URL(url);
  const target = `${method} ${url}`;
  const content = contentOf(body);
  const form = named ?? formInFront();
  const repeated = open.find(
    (write) =>
      write.form === form &&
      write.target === target &&
      (write.content === content || (method === 'PATCH' && isRestOf(write.content, content))),
  );
  if (repeated) {
    repeated.running = true;
    return repeated;
  }

  const record = searchParams.get('id')?.replace('eq.', '') ?? /"p_id":"([^"]+)"/.exec(body)?.[1];
  // What other forms write meanwhile leaves alone what waits in one that has a name.
  const subjects = named ? [named] : record ? [pathname, record] : [pathname];
  const kind = writeKindOf(method, pathname, body, record);
  const corrected =
    kind === 'adds' ? open.filter((write) => isMeantBy(write, { form, target, content })) : [];
  for (const write of corrected) write.retyped = true;
  // Whoever has written something else since means a new write, even if it reads like an earlier one.
  open = open.filter(
    (write) =>
      (kind !== 'takesBack' || write.returns) &&
      (write.running || !corrected.includes(write)) && // Its form comes back if it fails.
      !write.subjects.some((subject) => subjects.includes(subject)),
  );
  if (kind === 'sets') return null;
  const write: OpenWrite = {
    key: given.get(KEY_HEADER) ?? randomId(),
    target,
    content,
    form,
    subjects,
    kind,
    running: true,
    retyped: false,
    returns: given.has(KEY_HEADER),
    corrects: corrected.flatMap(({ corrects, key }) => [...corrects, key]),
  };
  open = [...open, write];
  return write;
}

/** Without what the device holds, and the answer to a question that is not asked again once its write may be stored. */
function contentOf(body: string): string {
  if (!/"p_(device|was_owed)"/.test(body)) return body;
  const { p_device: _, p_was_owed: _owed, ...content }: Record<string, unknown> = JSON.parse(body);
  return JSON.stringify(content);
}

/**
 * Typed again, a record may differ in what a form chose or asked for: a colour comes by chance, and a month's interest or an
 * asset's new value only until it is stored.
 */
const asTyped = (content: string) =>
  content.replace(/,?"(p_)?(color|(debt_)?interest|value_before)":[^,}]+/g, '');

/** On a slow line the second tap on a switch must not overtake the first. */
const inTurn = createQueue();

let onTheirWay = 0;

/** Whether anything is being saved, perhaps by a screen that has been left, as during an import. */
export const isWriting = () => onTheirWay > 0;

/** Sends writes to tables and server functions so that each is stored once. */
export function storedOnce(transport: Transport): Transport {
  return async (input, options) => {
    const url = addressOf(input);
    const method = options?.method ?? 'GET';
    if (!url.includes(REST) || isRead(url, method)) return transport(input, options);

    const headers = new Headers(options?.headers);
    const attempt = attemptOf(method, url, options?.body, headers);
    headers.delete(FORM_HEADER);
    if (attempt) headers.set(KEY_HEADER, attempt.key);
    if (attempt?.corrects.length) headers.set('X-Corrected-Keys', attempt.corrects.join());
    headers.set('X-Today', today()); // The server takes it for "today": its own day may be another one.
    if (shownCurrency) headers.set('X-Base-Currency', shownCurrency);
    const send = () => transport(input, { ...options, headers });
    onTheirWay += 1;
    try {
      const response = await (attempt ? send() : inTurn(send));
      const text = await response.text(); // An answer that breaks off is none.
      const stored = response.status === 409 && text.includes('"write_stored"');
      const first = stored && (await firstAnswer(transport, url, headers, attempt?.kind, options?.signal));
      const answer = first || withText(response, text);
      if (hasDecided(answer.status)) open = open.filter((write) => write !== attempt);
      return answer;
    } finally {
      onTheirWay -= 1;
      if (attempt) attempt.running = false;
    }
  };
}

/** After a fault of the server nobody knows; and who is sent away before the database learns nothing of an earlier try. */
const hasDecided = (status: number) => status < 500 && ![401, 408].includes(status);

const withText = (response: Response, text: string): Response =>
  Object.defineProperty(response, 'text', { value: async () => text, configurable: true });

/** What the database answered when it stored the write; null where one that was typed again has overtaken it. */
async function firstAnswer(
  transport: Transport,
  url: string,
  sent: Headers,
  kind: WriteKind | undefined,
  signal?: AbortSignal | null,
): Promise<Response | null> {
  const headers = new Headers({ 'Content-Type': 'application/json' });
  for (const name of ['apikey', 'Authorization']) headers.set(name, sent.get(name) ?? '');
  const response = await transport(`${url.slice(0, url.indexOf(REST))}${REST}rpc/stored_answer`, {
    method: 'POST',
    headers,
    // A record that it left may have been deleted since by somebody else.
    body: JSON.stringify({ p_key: sent.get(KEY_HEADER), p_left: kind !== 'takesBack' }),
    signal,
  });
  const text = await response.text();
  const rows: unknown = response.ok && JSON.parse(text);
  const wantsOne = sent.get('Accept')?.includes('pgrst.object') && Array.isArray(rows);
  const answer = wantsOne ? JSON.stringify(rows[0]) : text;
  return kind === 'adds' && answer === 'null' ? null : withText(response, answer);
}
