import type { Notice, NoticeWords } from '@/core/notice-kinds';
import type { InboxItem } from '@/core/notice-records';
import { compareCode } from '@/core/sorting';

/** Later times are milliseconds: as seconds they would lie thousands of years ahead. */
const MOST_SECONDS = 1_000_000_000_000;
/** A device tells the time of one notice a little differently when it arrives, in its list and when it is tapped. */
const SAME_NOTICE_MS = 60_000;

/** When a notice was shown, in milliseconds; 0 when the device does not tell. */
export function deliveredAtMs(time: number | null | undefined): number {
  if (!time || !Number.isFinite(time) || time < 0) return 0;
  return Math.round(time < MOST_SECONDS ? time * 1000 : time);
}

/** Tells one showing of a notice from the next. */
export function deliveredSourceId(id: string, time: number | null | undefined): string {
  return `${id}@${deliveredAtMs(time)}`;
}

/** A notice as the inbox takes it in. */
export type Delivered = NoticeWords & {
  at: string;
  sourceId: string;
  /** The app itself has put it into the inbox. */
  inboxed: boolean;
};

export function deliveredFrom({ id, title, body, discreetBody, time, data }: Notice, now: number): Delivered {
  const { inboxed }: { inboxed?: unknown } = Object(data);
  return {
    sourceId: deliveredSourceId(id, time),
    title,
    body,
    discreetBody,
    at: new Date(deliveredAtMs(time) || now).toISOString(),
    inboxed: Boolean(inboxed),
  };
}

function isSameNotice(a: string, b: string): boolean {
  const [splitA, splitB] = [a.lastIndexOf('@'), b.lastIndexOf('@')];
  const apart = Math.abs(Number(a.slice(splitA + 1)) - Number(b.slice(splitB + 1)));
  return a.slice(0, splitA) === b.slice(0, splitB) && apart < SAME_NOTICE_MS;
}

/** The notices that the inbox does not hold yet, oldest first. */
export function inboxAdditions(inbox: readonly InboxItem[], delivered: readonly Delivered[]): Delivered[] {
  const known = inbox.flatMap(({ sourceId }) => sourceId ?? []);
  const added = delivered.filter(({ sourceId, title, body, inboxed }) => {
    const isNew = !inboxed && (title + body).trim() !== '' && !known.some((id) => isSameNotice(id, sourceId));
    if (isNew) known.push(sourceId);
    return isNew;
  });
  return added.sort((a, b) => compareCode(a.at, b.at));
}
