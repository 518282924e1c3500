/** When a planned notice is shown, in local time, always on the hour. */
export type NoticeTime =
  | { every: 'month'; day: number; hour: number }
  /** 1 is Sunday. */
  | { every: 'week'; weekday: number; hour: number }
  | { every: 'day'; hour: number }
  | { at: Date };

/** One planned under an id that is planned already takes its place. */
export type NoticePlan = { id: string; title: string; body: string; route?: string; when: NoticeTime };

/** A notice that the device has shown. */
export type Notice = {
  id: string;
  title: string;
  body: string;
  /** When, as the device tells it: seconds, milliseconds or nothing useful. */
  time: number;
  data: unknown;
};

export type NoticePermission = 'granted' | 'canAsk' | 'blocked';
