import type { NoticeWords } from './notice-kinds';

// What the device keeps about notices. Each `fit` takes what any version of the app may have stored.

type Fields = { [field: string]: unknown };

/** What a person wants to be told of. */
export type NotifPrefs = {
  /** The master switch: without it nothing is planned or shown. */
  enabled: boolean;
  monthClose: boolean;
  addTxnWeekly: boolean;
  achievements: boolean;
  /** Of the day, for the two reminders of the wealth space. */
  hour: number;
  /** The three kinds of the spending space. */
  flowDaily: boolean;
  flowBudget: boolean;
  flowSubs: boolean;
};

export const DEFAULT_PREFS: NotifPrefs = {
  enabled: false,
  monthClose: true,
  addTxnWeekly: true,
  achievements: true,
  hour: 9,
  flowDaily: true,
  flowBudget: true,
  flowSubs: true,
};

export function fitNotifPrefs(stored: unknown): NotifPrefs | undefined {
  if (typeof stored !== 'object' || stored === null) return undefined;
  const { hour, ...switches }: Fields = { ...stored };
  const fit = (name: Exclude<keyof NotifPrefs, 'hour'>) => {
    const value = switches[name];
    return typeof value === 'boolean' ? value : DEFAULT_PREFS[name];
  };
  return {
    enabled: fit('enabled'),
    monthClose: fit('monthClose'),
    addTxnWeekly: fit('addTxnWeekly'),
    achievements: fit('achievements'),
    hour: isWhole(hour) && hour >= 0 && hour < 24 ? hour : DEFAULT_PREFS.hour,
    flowDaily: fit('flowDaily'),
    flowBudget: fit('flowBudget'),
    flowSubs: fit('flowSubs'),
  };
}

const isWhole = (value: unknown): value is number => Number.isInteger(value);

const INBOX_KINDS = ['achievement', 'reminder', 'system'] as const;
export type InboxKind = (typeof INBOX_KINDS)[number];

export type InboxItem = NoticeWords & {
  id: string;
  kind: InboxKind;
  /** An instant. */
  at: string;
  read: boolean;
  /** Which notice of the device it was taken from. */
  sourceId?: string;
};

function fitInboxItem(stored: unknown): InboxItem[] {
  const { id, kind, title, body, discreetBody, at, read, sourceId, sample }: Fields = Object(stored);
  if (sample || typeof id !== 'string' || typeof at !== 'string') return [];
  if (typeof title !== 'string' || typeof body !== 'string') return [];
  const known = INBOX_KINDS.find((each) => each === kind) ?? 'reminder';
  const further = {
    ...(typeof discreetBody === 'string' && { discreetBody }),
    ...(typeof sourceId === 'string' && { sourceId }),
  };
  return [{ id, kind: known, title, body, at, read: read === true, ...further }];
}

export function fitInbox(stored: unknown): InboxItem[] | undefined {
  return Array.isArray(stored) ? stored.flatMap(fitInboxItem) : undefined;
}

/** What was last seen of a household; ranks are counted from 0, −1 is none yet. */
export type AchievementState = {
  familyId: string;
  tier: number;
  /** The highest rank ever seen. */
  best: number;
  debtCleared: boolean;
};

export function fitAchievements(stored: unknown): AchievementState | undefined {
  const { familyId, tier, best, debtCleared }: Fields = Object(stored);
  if (typeof familyId !== 'string') return undefined;
  const known = isWhole(tier) ? tier : -1;
  return {
    familyId,
    tier: known,
    best: isWhole(best) ? best : known,
    debtCleared: debtCleared === true,
  };
}
