// A browser keeps the page while a file is chosen.

export const goForReceipt = <T>(_typed: string, go: () => Promise<T>): Promise<T> => go();
export const leftPicture = (): string | null => null;
export const takeUnfinishedTrip = async (): Promise<string | null> => null;
