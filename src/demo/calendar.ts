import { dateIn } from '@/core/months';

const CREATED_AT = '2026-01-01T00:00:00.000Z';

export const STAMPS = { created_at: CREATED_AT, created_by: null, updated_by: null } as const;
export const CHANGE_STAMPS = { ...STAMPS, updated_at: CREATED_AT } as const;

/** A day of the month that lies so many months back; in a shorter month its last day. */
export type DayBack = (months: number, day: number) => string;

export function dayBackFrom(now: string): DayBack {
  const [year = 0, month = 1] = now.split('-').map(Number);
  return (months, day) => dateIn(year, month - months, day);
}
