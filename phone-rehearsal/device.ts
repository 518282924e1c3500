/** What a phone keeps and does beside showing the app. */
export const newDevice = () => ({
  stored: new Map<string, string>(),
  files: new Map<string, string>(),
  /** The texts of the files that the app handed to others. */
  shared: [] as string[],
  notices: new Map<string, object>(),
  /** Whether it knows the face or finger that it is shown. */
  recognises: true,
  /** Whether requests reach anybody; what is connected already stays so, as in a short gap. */
  online: true,
});

export type Device = ReturnType<typeof newDevice>;
export type Platform = 'android' | 'ios';
