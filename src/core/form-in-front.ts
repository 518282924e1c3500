// Which form a write comes from: the page in front, with the sheets that are open above it. Forms need not say so.

let pageInFront = (): string => '';

let opened = 0;
const sheets = new Set<number>();

/** Has `name` tell the page in front; every opening of a page has a name of its own. */
export function askForPage(name: () => string) {
  pageInFront = name;
}

/** Counts a sheet as open until the returned function is called. */
export function sheetOpened(): () => void {
  const sheet = ++opened;
  sheets.add(sheet);
  return () => void sheets.delete(sheet);
}

export const formInFront = (): string => [pageInFront(), ...sheets].join(' ');
