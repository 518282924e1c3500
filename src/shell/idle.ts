export const WEB_IDLE_LIMIT_MS = 3_600_000;
/** The least time between two writes of the stamp. */
const IDLE_STAMP_THROTTLE_MS = 30_000;
export const IDLE_CHECK_EVERY_MS = 30_000;

/** The time of the last activity, in milliseconds, from its stored text. */
export function parseStamp(stored: string | null | undefined): number | null {
  const time = stored ? Number(stored) : 0;
  return Number.isFinite(time) && time > 0 ? time : null;
}

export function idleExpired(last: number | null, now: number, limit = WEB_IDLE_LIMIT_MS): boolean {
  return last !== null && now - last >= limit;
}

/** Also when the clock was set back, or the stamp would not be renewed for as long. */
export function shouldWriteStamp(written: number | null, now: number): boolean {
  return written === null || now - written >= IDLE_STAMP_THROTTLE_MS || now < written;
}
