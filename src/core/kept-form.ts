import { useLocalSearchParams, usePathname, useSegments } from 'expo-router';
import { createContext, use, useEffect, useEffectEvent, useState } from 'react';
import { AppState, Platform } from 'react-native';

import { useApp } from './app-state';
import { BUILD } from './build';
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
};

const forget = () => void leftForm.remove().catch(() => {});

const open = new Set<OpenState>();
/** Those whose records may be stored by now. */
let sent: ReadonlySet<OpenState> = new Set();
/** How many writes had ended when they were sent. */
let endedBefore = 0;
/** The keys of the tries to save them that got no answer. */
let tries: readonly string[] = [];
let left: LeftForm | null = null;
/** It was typed in a sheet, which has not opened again yet. */
let sheetWaits = false;
onDeparture(() => {
  left = null;
});

/** The path of the open screen; that of a tab begins with its space, as in "/(tabs)/goals". */
export function usePlace(): string {
  const path = usePathname();
  const group = useSegments().at(0);
  return group?.startsWith('(') ? `/${group}${path}` : path;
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

/**
 * The state of a form on a page of its own or in a `KeptSheet`, which JSON has to be able to hold. No other form has this
 * name; without one it ends with the app.
 */
export function useKeptState<T>(name: string | undefined, begin: () => T) {
  const { session, baseCurrency: currency } = useApp();
  const [path] = useState(usePlace());
  const returned = useIsReturned();
  const [value, setValue] = useState<T>(() => {
    const text = name && returned && left?.currency === currency && left.states[name];
    return text ? JSON.parse(text) : begin();
  });
  const read = useEffectEvent((of: string) => {
    const text = JSON.stringify(value);
    const edited = text !== JSON.stringify(begin());
    return { userId: session?.user.id ?? '', currency, path, name: of, text, edited };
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
export const useSheetForm = <T>(begin: () => T) => useKeptState(use(KeptSheetContext)?.name, begin);

/**
 * What the open forms hold may be stored from now on, and comes back only if the server tells that it is not. Call what this
 * returns once it is refused, or with the keys by which the server can tell.
 */
export function formsSent(): (unanswered?: readonly string[]) => void {
  sent = new Set(open);
  endedBefore = writesEnded();
  if (open.size > 0) forget(); // Somebody may have typed anew what was still waiting.
  return (unanswered = []) => {
    if (sent.size > 0) tries = [...tries, ...unanswered];
    sent = new Set();
  };
}

async function writeDown() {
  // Until a write of theirs has ended, the server can tell by its key whether those that are being saved are stored.
  const running = sent.size > 0 && writesEnded() === endedBefore ? unansweredKeys() : [];
  const kept = [...open].filter((state) => running.length > 0 || !sent.has(state));
  const states = kept.map((state) => state());
  const last = states.findLast(({ edited }) => edited);
  if (!last) return;
  const { userId, currency, path } = last;
  const texts = Object.fromEntries(states.map(({ name, text }) => [name, text]));
  const keys = [...tries, ...running];
  const [since, { version }] = [Date.now(), BUILD];
  await leftForm.write({ userId, currency, path, states: texts, tries: keys, since, version });
}

// In a browser the page stays, and other tabs would find it, too.
if (Platform.OS !== 'web')
  AppState.addEventListener('change', (state) => {
    if (state === 'background') void writeDown().catch(() => {});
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
