/** What a phone keeps and does beside showing the app. */
export const newDevice = () => ({
  stored: new Map<string, string>(),
  files: new Map<string, string>(),
  /** How their texts are written down. */
  filesIn: 'utf8' as BufferEncoding,
  /** The texts of the files that the app handed to others. */
  shared: [] as string[],
  notices: new Map<string, object>(),
  /** The address of the file or picture that its owner chooses when asked for one. */
  chosen: null as string | null,
  /** What starts the app, unless it is its icon. */
  link: null as string | null,
  tappedNotice: null as object | null,
  /** Whether it knows the face or finger that it is shown. */
  recognises: true,
  /** Whether the app may use its sensor; without it the phone asks for its code. */
  lendsSensor: true,
  /** Whether it asks for them at all: Android forgets to, for good, when the app is left just then. */
  asks: true,
  /** Whether requests reach anybody; what is connected already stays so, as in a short gap. */
  online: true,
  /** Whether their answers come back. */
  hears: true,
  /** How many milliseconds have gone by that nobody waited for. */
  skipped: 0,
});

/** As the system tells of a tap on a notice with this content. */
export const tapOn = (content: object) => ({
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
  notification: { date: Date.now(), request: { identifier: 'tapped', content, trigger: null } },
});

export type Device = ReturnType<typeof newDevice>;
export type Platform = 'android' | 'ios';
