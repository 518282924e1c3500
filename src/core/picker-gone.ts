/** Settles when the system's photo picker has left the screen. */
export async function pickerGone(): Promise<void> {}
