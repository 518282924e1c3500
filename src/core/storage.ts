import AsyncStorage from '@react-native-async-storage/async-storage';

import { DATE_PATTERNS } from './dates';
import {
  type AchievementState,
  fitAchievements,
  fitInbox,
  fitNotifPrefs,
  type InboxItem,
  type NotifPrefs,
} from './notice-records';
import { ownStorage } from './own-storage';

/** One entry of the device's key-value storage. */
export type DeviceValue<T> = {
  key: string;
  /** The default when nothing fit is stored or the storage fails. */
  read: () => Promise<T>;
  /** Rejects when the storage fails, as does `remove`. */
  write: (value: T) => Promise<void>;
  remove: () => Promise<void>;
};

/** Whether the device took a choice; one that it did not take lasts for this run. */
export const isKept = (write: Promise<void>): Promise<boolean> =>
  write.then(
    () => true,
    () => false,
  );

/** How a value is kept as text; `parse` gives undefined (or throws) for a text that is unfit. */
type Form<T> = { parse: (text: string) => T | undefined; format: (value: T) => string };

type Place = Pick<typeof AsyncStorage, 'getItem' | 'setItem' | 'removeItem'>;

function stored<T>(
  key: string,
  fallback: T,
  { parse, format }: Form<T>,
  place: Place = AsyncStorage,
): DeviceValue<T> {
  return {
    key,
    read: async () => {
      try {
        const text = await place.getItem(key);
        return text === null ? fallback : (parse(text) ?? fallback);
      } catch {
        return fallback;
      }
    },
    write: (value) => place.setItem(key, format(value)),
    remove: () => place.removeItem(key),
  };
}

/** Any text but the empty one; null when there is none. */
function storedText(key: string, place?: Place): DeviceValue<string | null> {
  const form = { parse: (text: string) => text || undefined, format: (value: string | null) => value ?? '' };
  return stored<string | null>(key, null, form, place);
}

function storedChoice<T extends string, F extends T | null>(
  key: string,
  choices: readonly T[],
  fallback: F,
): DeviceValue<T | F> {
  return stored<T | F>(key, fallback, {
    parse: (text) => choices.find((choice) => choice === text),
    format: (value) => value ?? '',
  });
}

/** A mark that is set or not. */
function storedMark(key: string): DeviceValue<boolean> {
  return stored(key, false, { parse: (text) => text === '1', format: (value) => (value ? '1' : '') });
}

/** `fit` takes what was stored, which any version of the app may have written, and gives a sound value or none. */
function storedRecord<T>(key: string, fallback: T, fit: (stored: unknown) => T | undefined): DeviceValue<T> {
  return stored(key, fallback, {
    parse: (text) => fit(JSON.parse(text)),
    format: (value) => JSON.stringify(value),
  });
}

function storedTexts(key: string): DeviceValue<string[]> {
  return storedRecord<string[]>(key, [], (list) =>
    Array.isArray(list) ? list.filter((entry) => typeof entry === 'string') : undefined,
  );
}

/** The same entry once for each signed-in person. */
function ofPerson<T>(key: string, make: (key: string) => DeviceValue<T>) {
  return (userId: string) => make(`${key}.${userId}`);
}

/** In milliseconds. */
export const LOCK_AFTER_OPTIONS = [0, 60_000, 300_000] as const;

export type LockPrefs = {
  enabled: boolean;
  /** How long the app may stay away before it locks. */
  lockAfterMs: (typeof LOCK_AFTER_OPTIONS)[number];
  /** The sign-in that the lock was turned on in. */
  sessionId: string | null;
};

const lockOff: LockPrefs = { enabled: false, lockAfterMs: 60_000, sessionId: null };

function fitLockPrefs(stored: unknown): LockPrefs {
  const { enabled, lockAfterMs, sessionId }: { [field: string]: unknown } = Object(stored);
  return {
    enabled: enabled === true,
    lockAfterMs: LOCK_AFTER_OPTIONS.find((delay) => delay === lockAfterMs) ?? lockOff.lockAfterMs,
    sessionId: typeof sessionId === 'string' && sessionId ? sessionId : null,
  };
}

/** Somebody is at the camera or the photo library for a receipt. */
export type ReceiptTrip = {
  /** What they had written for the assistant. */
  typed: string;
  /** When they went, in milliseconds. */
  since: number;
};

function fitReceiptTrip(stored: unknown): ReceiptTrip | undefined {
  const { typed, since }: { [field: string]: unknown } = Object(stored);
  return typeof typed === 'string' && typeof since === 'number' ? { typed, since } : undefined;
}

/** What was being typed when the app left the front. */
export type LeftForm = {
  userId: string;
  /** Amounts were typed in it. */
  currency: string;
  path: string;
  /** Each state as JSON, by its name. */
  states: Readonly<Record<string, string>>;
  /** The keys of the tries to save it that got no answer. */
  tries: readonly string[];
  /** In milliseconds. */
  since: number;
  /** Another version of the app may have other fields. */
  version: string;
};

function fitLeftForm(stored: unknown): LeftForm | undefined {
  const { userId, currency, path, states, tries, since, version }: { [field: string]: unknown } =
    Object(stored);
  if (typeof userId !== 'string' || typeof currency !== 'string' || typeof path !== 'string')
    return undefined;
  if (typeof since !== 'number' || typeof version !== 'string') return undefined;
  const keys = Array.isArray(tries) ? tries.filter((key) => typeof key === 'string') : [];
  return { userId, currency, path, states: Object(states), tries: keys, since, version };
}

function storedNotifPrefs(key: string) {
  return storedRecord<NotifPrefs | null>(key, null, fitNotifPrefs);
}

/** Every key the app keeps on the device, with its type and default. Whoever stores something new adds it here. */
export const deviceKeys = {
  language: storedChoice('lorimel.lang', ['vi', 'en', 'zh-HK', 'zh-CN', 'ja', 'ko'], null),
  datePattern: storedChoice('lorimel.datePattern.v1', DATE_PATTERNS, 'auto'),
  introSeen: storedMark('lorimel.introSeen.v1'),
  space: ofPerson('lorimel.space.v1', storedText),
  /** What older versions kept for the whole device. */
  olderSpace: storedText('lorimel.space.v1'),
  pendingInvite: storedText('lorimel.pendingInvite'),
  /** Who opened that invitation with another address than the invited one; it waits for somebody else. */
  inviteNotFor: storedText('lorimel.pendingInvite.notFor'),
  lockPrefs: ofPerson('lorimel.appLock.v1', (key) => storedRecord(key, lockOff, fitLockPrefs)),
  /** The wallets that the spending screens show. */
  walletView: ofPerson('lorimel.hf.wallet.v1', storedText),
  /** Day of the month. */
  payday: ofPerson('lorimel.hf.payday.v1', storedText),
  /** The currency that market prices are shown in. */
  marketCurrency: ofPerson('lorimel.market.ccy.v1', storedText),
  /** How the entry sheet opens. */
  entryMode: ofPerson('lorimel.hf.entryMode.v1', (key) =>
    storedChoice(key, ['keypad', 'sentence'] as const, 'keypad'),
  ),
  /** Of whoever is signed in. */
  receiptTrip: storedRecord<ReceiptTrip | null>('lorimel.hf.receiptTrip.v1', null, fitReceiptTrip),
  /** New entries of whoever is signed in, while nobody knows whether they are stored. */
  unansweredEntries: storedText('lorimel.hf.unansweredEntries.v1', ownStorage),
  /** What was typed in the form that is open while the app is out of sight. */
  leftForm: storedRecord<LeftForm | null>('lorimel.leftForm.v1', null, fitLeftForm),
  /** When a browser's signed-in person last did something, in milliseconds. */
  webLastActive: storedText('lorimel.web.lastActive.v1'),
  /** How the last session ended, as far as a window of the app knows: the others need not say that it expired. */
  signedOut: storedChoice('lorimel.signedOut.v1', ['chosen', 'idle', 'deleted'], null),
  remindedClosings: storedTexts('lorimel.closing.reminded.v1'),
  notifPrefs: ofPerson('lorimel.notif.prefs.v1', storedNotifPrefs),
  /** What older versions kept for the whole device. */
  olderNotifPrefs: storedNotifPrefs('lorimel.notif.prefs.v1'),
  /** Of whoever is signed in, as are the next two. */
  inbox: storedRecord<InboxItem[]>('lorimel.notif.inbox.v1', [], fitInbox),
  achievements: storedRecord<AchievementState | null>('lorimel.notif.state.v1', null, fitAchievements),
  /** Since when, in milliseconds; earlier notices were for somebody else. */
  noticesSince: storedRecord('lorimel.notif.since.v1', 0, (time) =>
    typeof time === 'number' ? time : undefined,
  ),
  /** The budget alerts that have been shown. */
  budgetAlerts: ofPerson('lorimel.hf.budgetAlerts.v1', storedTexts),
  /** Only ever removed. */
  olderQuickLogin: storedText('lorimel.quickLogin.marker'),
};
