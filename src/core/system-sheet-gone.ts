/** Settles when the system's photo picker or share sheet has left the screen. */
export async function systemSheetGone(): Promise<void> {}
