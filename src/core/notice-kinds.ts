type OnDate = { on: string; hour: number };

/** When a planned notice is shown: on the hour, by the clock of wherever the device is. */
export type NoticeTime =
  | { every: 'month'; day: number; hour: number }
  /** 1 is Sunday. */
  | { every: 'week'; weekday: number; hour: number }
  | { every: 'day'; hour: number }
  /** Once, on a date. */
  | OnDate;

/** By the clock as it stands now. */
export const momentOf = ({ on, hour }: OnDate) => new Date(`${on}T${String(hour).padStart(2, '0')}:00:00`);

export type NoticeWords = {
  title: string;
  body: string;
  /** The same without amounts, for the lock screen of a phone whose app is locked and for whoever hides balances. */
  discreetBody?: string;
};

/** One planned under an id that is planned already takes its place. */
export type NoticePlan = NoticeWords & {
  id: string;
  /** The one it speaks, where a change of the app's has to be noticed. */
  language?: string;
  route?: string;
  when: NoticeTime;
};

/** One that is still to come; `plan` is missing where another version of the app has planned it. */
export type PlannedNotice = { id: string; plan?: NoticePlan; utcOffset?: number };

/** A notice that the device has shown. */
export type Notice = NoticeWords & {
  id: string;
  /** When, as the device tells it: seconds, milliseconds or nothing useful. */
  time: number;
  data: unknown;
};

export type NoticePermission = 'granted' | 'canAsk' | 'blocked';
