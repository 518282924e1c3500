import { createContext, runInContext } from 'node:vm';

/** What Node has and the phones' engine lacks: code that needs it has to fail here, too. */
const LACKING = `
for (const list of [Array, Object.getPrototypeOf(Int8Array)])
  for (const name of ['toReversed', 'toSorted', 'toSpliced', 'with']) delete list.prototype[name];
for (const name of ['ListFormat', 'PluralRules', 'RelativeTimeFormat', 'Segmenter']) delete Intl[name];
delete Array.fromAsync;
delete RegExp.escape;
`;

/** The phones' engine reads these codes and no others. */
class FewCodesDecoder extends TextDecoder {
  constructor(code = 'utf-8', options?: TextDecoderOptions) {
    if (!['utf-8', 'utf-16le', 'utf-16be', 'latin1'].includes(code))
      throw new RangeError(`Unknown encoding: ${code}`);
    super(code, options);
  }
}

/** What takes longer is not waited for: the next check for news, the end of a notice. */
const SOON = 600;

// oxlint-disable-next-line typescript/no-explicit-any -- The app's side of the bridge: it checks its types itself.
export type Foreign = any;

const isData = (value: unknown) =>
  Array.isArray(value) ||
  (value !== null &&
    typeof value === 'object' &&
    Object.getPrototypeOf(value) === Object.prototype &&
    !Object.values(value).some((part) => typeof part === 'function'));

/** A JavaScript engine with nothing but the language, timers and a way to hand things over. */
export function startEngine(failed: (error: unknown) => void) {
  const context = createContext({});
  const globals: Foreign = runInContext(`${LACKING} globalThis`, context);
  /** What is still to happen before the app is at rest. */
  const open = new Set<unknown>();

  const guarded =
    (run: (...input: Foreign[]) => unknown) =>
    (...input: Foreign[]): void => {
      try {
        run(...input);
      } catch (error) {
        failed(error);
      }
    };

  function later(run: () => void, delay = 0): number {
    const timer = setTimeout(() => {
      open.delete(id);
      guarded(run)();
    }, delay);
    const id = timer[Symbol.toPrimitive]();
    if (delay < SOON) open.add(id);
    return id;
  }

  function forget(id: number) {
    clearTimeout(id);
    open.delete(id);
  }

  /** Data crosses as a copy made of the engine's own objects. */
  function give(value: unknown): unknown {
    if (value instanceof Promise)
      return new globals.Promise((done: Foreign, refuse: Foreign) => {
        value.then(
          (answer) => done(give(answer)),
          (error) => refuse(new globals.Error(String(error))),
        );
      });
    if (value instanceof ArrayBuffer) return new globals.Uint8Array(new Uint8Array(value)).buffer;
    if (value instanceof Uint8Array) return new globals.Uint8Array(value);
    return isData(value) ? globals.JSON.parse(JSON.stringify(value)) : value;
  }

  /** A native module as the app sees it; classes stay what they are. */
  function offer(module: object): object {
    return new Proxy(module, {
      get(target, name) {
        const part = Reflect.get(target, name);
        if (typeof part !== 'function' || 'prototype' in part) return give(part);
        return (...input: Foreign[]) =>
          give(
            part.apply(
              target,
              input.map((one) =>
                typeof one === 'function' ? (...said: Foreign[]) => one(...said.map(give)) : one,
              ),
            ),
          );
      },
    });
  }

  Object.assign(globals, {
    global: globals,
    window: globals,
    self: globals,
    setTimeout: (run: Foreign, delay?: number, ...input: Foreign[]) => later(() => run(...input), delay),
    clearTimeout: forget,
    setInterval: (run: Foreign, delay?: number, ...input: Foreign[]) =>
      setInterval(guarded(run), delay, ...input)[Symbol.toPrimitive](),
    clearInterval: (id: number) => clearInterval(id),
    requestAnimationFrame: (run: Foreign) => later(() => run(performance.now()), 4),
    cancelAnimationFrame: forget,
    nativePerformanceNow: () => performance.now(),
    TextEncoder,
    TextDecoder: FewCodesDecoder,
    atob,
    btoa,
  });

  return { context, globals, open, later, forget, guarded, give, offer };
}

export type Engine = ReturnType<typeof startEngine>;
