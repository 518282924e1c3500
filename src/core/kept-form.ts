import { useLocalSearchParams, usePathname, useSegments } from 'expo-router';
import { createContext, use, useEffect, useEffectEvent, useState } from 'react';
import { AppState, Platform } from 'react-native';

import { useApp } from './app-state';
import { BUILD } from './build';
import { changedFields } from './changed-fields';
import { onDeparture } from './departure';
import { writesEnded } from './requests';
import { ask } from './server-functions';
import { deviceKeys, type LeftForm } from './storage';
import { unansweredKeys } from './write-keys';

// A phone short of memory ends an app that is out of sight, as while its owner chooses a photo or looks an amount up. So
// the longer forms are written down when the app leaves the front, and the next start opens the last one as it was.

const { leftForm } = deviceKeys;
const DAY_MS = 86_400_000;
/** How long a start waits to be told whether a form is stored; on a bad line that may take half a minute. */
const PATIENCE_MS = 5000;

type OpenState = () => Pick<LeftForm, 'userId' | 'currency' | 'path'> & {
  name: string;
  text: string;
  edited: boolean;
  corrects: boolean;
};

const forget = () => void leftForm.remove().catch(() => {});

const open = new Set<OpenState>();

/** Forms whose records may be stored by now. */
type Sent = {
  forms: ReadonlySet<OpenState>;
  /** They are, which the records do not show yet. */
  stored: boolean;
  /** How many writes had ended when they were sent. */
  endedBefore: number;
};
const NOTHING_SENT: Sent = { forms: new Set(), stored: false, endedBefore: 0 };
let sent = NOTHING_SENT;
/** The keys of the tries to save them that got no answer. */
let tries: readonly string[] = [];
let left: LeftForm | null = null;
/** It was typed in a sheet, which has not opened again yet. */
let sheetWaits = false;
onDeparture(() => {
  left = null;
});

/** The path of the open screen, with its record; that of a tab begins with its space, as in "/(tabs)/goals". */
export function usePlace(): string {
  const path = usePathname();
  const group = useSegments().at(0);
  const { id } = useLocalSearchParams();
  if (group?.startsWith('(')) return `/${group}${path}`;
  return typeof id === 'string' && !path.endsWith(`/${id}`) ? `${path}?id=${id}` : path;
}

type KeptSheet = {
  /** Without one nothing in it is kept. */
  name: string | undefined;
  /** It opened by itself, to go on with what had been typed there. */
  returned: boolean;
};

/** The `KeptSheet` around a form. */
export const KeptSheetContext = createContext<KeptSheet | null>(null);

/** Whether this form was opened to go on with what had been typed in it when the app ended. */
export function useIsReturned(): boolean {
  const onPage = useLocalSearchParams().returned !== undefined;
  return use(KeptSheetContext)?.returned ?? onPage;
}

/** Whether somebody was typing in the sheet of this name when the app ended, and it has not opened since. */
export const isLeftSheet = (name: string): boolean => sheetWaits && left?.states[name] !== undefined;

/** The same, for the sheet that opens then: the one on the page where it was. */
export function takeLeftSheet(name: string, path: string): boolean {
  const taken = isLeftSheet(name) && left?.path === path;
  if (taken) sheetWaits = false;
  return taken;
}

/** The one of these records that somebody was correcting in the sheet of this name when the app ended. */
export function useLeftRecord<R extends { id: string }>(name: string, records: readonly R[]): R | undefined {
  const [id] = useState(() => isLeftSheet(name) && JSON.parse(left?.states[name] ?? '').record.id);
  const [held, setHeld] = useState<R>(); // Its sheet keeps to it, whatever becomes of the record.
  const found = held ?? records.find((record) => record.id === id);
  if (found !== held) setHeld(found);
  return found;
}

/** What is kept of a correction. */
type Correction = { edits: object; record: object };

/** Of what was typed over a record, all that nobody has changed in it since. */
function stillFitting({ edits, record }: Correction, now: object): object {
  const changed = changedFields(record, now);
  return Object.fromEntries(Object.entries(edits).filter(([field]) => !(field in changed)));
}

/**
 * The state of a form on a page of its own or in a `KeptSheet`, which JSON has to be able to hold. No other form has this
 * name; without one it ends with the app. A form that corrects something stored gives that as `record`, in fields of the
 * same names: only what the person has changed comes back, and only where the record is still as it was.
 */
export function useKeptState<T>(name: string | undefined, begin: () => T, record?: object) {
  const { session, baseCurrency: currency } = useApp();
  const [path] = useState(usePlace());
  const returned = useIsReturned();
  const [value, setValue] = useState<T>(() => {
    const text = name && returned && left?.currency === currency && left.states[name];
    if (!text) return begin();
    return record ? { ...begin(), ...stillFitting(JSON.parse(text), record) } : JSON.parse(text);
  });
  const read = useEffectEvent((of: string) => {
    const edits = record && changedFields<object>(Object(begin()), Object(value));
    const text = JSON.stringify(edits ? { edits, record } : value);
    const edited = edits ? Object.keys(edits).length > 0 : text !== JSON.stringify(begin());
    const userId = session?.user.id ?? '';
    return { userId, currency, path, name: of, text, edited, corrects: record !== undefined };
  });
  useEffect(() => {
    if (!name) return undefined;
    const state = () => read(name);
    open.add(state);
    return () => {
      open.delete(state);
      if (open.size === 0) tries = [];
    };
  }, [name]);
  return [value, setValue] as const;
}

/** The same for what a `KeptSheet` is opened for, which has the sheet's name. */
export const useSheetForm = <T>(begin: () => T, record?: object) =>
  useKeptState(use(KeptSheetContext)?.name, begin, record);

/**
 * What the open forms hold may be stored from now on, and comes back only if the server tells that it is not. Call what this
 * returns once it is refused, or with the keys by which the server can tell.
 */
export function formsSent(): (unanswered?: readonly string[]) => void {
  sent = { forms: new Set(open), stored: false, endedBefore: writesEnded() };
  if (open.size > 0) forget(); // Somebody may have typed anew what was still waiting.
  return (unanswered = []) => {
    if (sent.forms.size > 0) tries = [...tries, ...unanswered];
    sent = NOTHING_SENT;
  };
}

/** Those that were sent last are stored. The app may have left the front meanwhile. */
export function formsStored() {
  sent = { ...sent, stored: true };
  if (open.size > 0) forget();
}

/** The records show what was stored. A correction that is open still had only something beside it saved, and goes on. */
export function formsShown() {
  sent = { ...sent, stored: false };
}

async function writeDown() {
  // Until a write of theirs has ended, the server can tell by its key whether those that are being saved are stored.
  const running = sent.forms.size > 0 && writesEnded() === sent.endedBefore ? unansweredKeys() : [];
  const states = [...open].flatMap((read) => {
    const state = read();
    // The record itself will tell whether a correction is stored.
    return running.length > 0 || (state.corrects && !sent.stored) || !sent.forms.has(read) ? state : [];
  });
  const last = states.findLast(({ edited }) => edited);
  if (!last) return;
  const { userId, currency, path } = last;
  const texts = Object.fromEntries(states.map(({ name, text }) => [name, text]));
  const keys = [...tries, ...running];
  const [since, { version }] = [Date.now(), BUILD];
  await leftForm.write({ userId, currency, path, states: texts, tries: keys, since, version });
}

/** On its return, as with another font size, Android may draw the whole app anew: the next start goes on with its forms. */
export const keepOpenForms = () => void writeDown().catch(() => {});

// In a browser the page stays, and other tabs would find it, too.
if (Platform.OS !== 'web')
  AppState.addEventListener('change', (state) => {
    if (state === 'background') keepOpenForms();
    // At a start no form is open yet, and the next one needs it.
    if (state === 'active' && open.size > 0) forget();
  });

async function inTime<T>(answer: Promise<T>): Promise<T | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<null>((resolve) => {
    timer = setTimeout(resolve, PATIENCE_MS, null);
  });
  return Promise.race([answer, late]).finally(() => clearTimeout(timer));
}

/** The path of the screen on which this person was typing when the app ended; null unless that was lately. */
export async function takeLeftForm(userId: string): Promise<string | null> {
  const form = await leftForm.read();
  if (!form) return null;
  const { lastTappedNotice } = await import('./notices');
  if (await lastTappedNotice()) return null; // It leads elsewhere. As after a link, the form waits for another start.
  const isTheirs =
    form.userId === userId && form.version === BUILD.version && Date.now() - form.since <= DAY_MS;
  const asked = isTheirs ? form.tries.map((p_key) => ask('stored_answer', { p_key })) : [];
  const answers = await inTime(Promise.all(asked));
  // Without a connection nobody can tell, and the form waits, too.
  if (!answers || answers.some(({ error }) => error)) return null;
  forget();
  if (!isTheirs || answers.some(({ data }) => data !== null)) return null;
  left = form;
  sheetWaits = true;
  return form.path;
}
