import { createListeners } from './listeners';

type Transport = typeof fetch;
type Timer = ReturnType<typeof setTimeout>;
type Timers = { start: (run: () => void, ms: number) => Timer; cancel: (timer: Timer) => void };

export type LiveRequest = {
  ctrl: AbortController;
  startedAt: number;
  /** It may be cut off at any moment: it changes nothing on the server that the app relies on. */
  safe: boolean;
};

/** The requests in flight. */
export type RequestRegistry = { live: Set<LiveRequest>; now: () => number };

export const REQUEST_TIMEOUT_MS = 30_000;
const FUNCTION_TIMEOUT_MS = 90_000;
/** Reads that were started before the app went away for so long are given up on its return. */
const STALE_AFTER_BACKGROUND_MS = 5_000;

export function createRequestRegistry(now: () => number = Date.now): RequestRegistry {
  return { live: new Set(), now };
}

const sharedRegistry = createRequestRegistry();

const systemTimers: Timers = {
  start: (run, ms) => setTimeout(run, ms),
  cancel: (timer) => clearTimeout(timer),
};

/** Where a request goes. */
export function addressOf(input: RequestInfo | URL): string {
  if (typeof input === 'string') return input;
  return 'url' in input ? input.url : input.href;
}

function timeoutFor(url: string): number {
  return url.includes('/functions/v1/') ? FUNCTION_TIMEOUT_MS : REQUEST_TIMEOUT_MS;
}

/** Only reads, and is posted all the same: its question is never the same, and a browser asks leave for each new address. */
export const POSTED_READ = 'hf_entries';

export const isRead = (url: string, method = 'GET') =>
  ['GET', 'HEAD'].includes(method.toUpperCase()) || url.endsWith(`/rpc/${POSTED_READ}`);

const isSafeToAbort = (url: string, method?: string) =>
  isRead(url, method) || url.includes('/auth/v1/token?grant_type=refresh_token');

let ended = 0;

/** How many requests that may have changed something have ended. */
export const writesEnded = () => ended;

/** Bounds how long a request may take, its answer's body included, and lists it while it runs. */
export function withTimeout(
  transport: Transport,
  timers = systemTimers,
  registry = sharedRegistry,
): Transport {
  return async (input, options) => {
    const request = typeof input === 'object' && 'url' in input ? input : undefined;
    const url = addressOf(input);
    const ctrl = new AbortController();
    const entry: LiveRequest = {
      ctrl,
      startedAt: registry.now(),
      safe: isSafeToAbort(url, options?.method ?? request?.method),
    };
    registry.live.add(entry);
    const relay = () => ctrl.abort();
    const outer = options?.signal;
    if (outer?.aborted) relay();
    else outer?.addEventListener('abort', relay);
    const settle = () => {
      timers.cancel(timer);
      outer?.removeEventListener('abort', relay);
      registry.live.delete(entry);
      if (!entry.safe) ended += 1;
    };
    // Some answers are never read to their end, so nothing else may come after the time-out.
    const timer = timers.start(() => {
      relay();
      settle();
    }, timeoutFor(url));
    try {
      const response = await transport(input, { ...options, signal: ctrl.signal });
      if (response.body && response.status !== 204) onceRead(response, settle);
      else settle();
      return response;
    } catch (cause) {
      settle();
      throw noAnswer(cause);
    }
  };
}

/** The transport answers as soon as the headers are there, and the body can still hang or break off. */
function onceRead(response: Response, settle: () => void) {
  for (const name of ['text', 'json', 'arrayBuffer', 'blob'] as const) {
    const read: () => Promise<unknown> = response[name].bind(response);
    const readOnce = async () => {
      try {
        return await read();
      } catch (cause) {
        throw cause instanceof SyntaxError ? cause : noAnswer(cause);
      } finally {
        settle();
      }
    };
    Object.defineProperty(response, name, { value: readOnce });
  }
}

/** In a failure's message: something answers, but not the backend. */
export const BACKEND_AWAY = 'The backend is out of reach for a moment';

const unanswered = createListeners();

/** Its listener runs after every request that got no answer. */
export const onUnanswered = unanswered.subscribe;

/** Each platform has its own words for a lost connection; people are told of it by these. */
function noAnswer(cause: unknown): TypeError {
  unanswered.notify();
  const isTold = cause instanceof TypeError && cause.message === BACKEND_AWAY;
  return isTold ? cause : new TypeError('Network request failed', { cause });
}

/** Cuts off the reads started before that time and says how many; writes run on. */
export function abortRequestsStartedBefore(time: number, registry = sharedRegistry): number {
  const stale = [...registry.live].filter(({ safe, startedAt }) => safe && startedAt < time);
  for (const entry of stale) {
    registry.live.delete(entry);
    entry.ctrl.abort();
  }
  return stale.length;
}

export function abortAllRequests(registry = sharedRegistry): number {
  return abortRequestsStartedBefore(Infinity, registry);
}

type TokenRefresh = { startAutoRefresh: () => Promise<void>; stopAutoRefresh: () => Promise<void> };

/** Takes the app's changes between foreground and background. */
export function followForeground(auth: TokenRefresh, registry = sharedRegistry) {
  let backgroundAt: number | null = null;
  return (state: string) => {
    if (state !== 'active') {
      if (state === 'background') backgroundAt ??= registry.now();
      void auth.stopAutoRefresh();
      return;
    }
    if (backgroundAt !== null && registry.now() - backgroundAt >= STALE_AFTER_BACKGROUND_MS)
      abortRequestsStartedBefore(backgroundAt, registry);
    backgroundAt = null;
    void auth.startAutoRefresh();
  };
}
