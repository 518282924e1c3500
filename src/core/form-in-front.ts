// Which form a write comes from: the page in front, with the sheets that are open above it. Forms need not say so.

let pageInFront = (): string => '';

let opened = 0;
const openings = new Map<string, number>();
const sheets = new Set<number>();

/** Has `name` tell the page in front. */
export function askForPage(name: () => string) {
  pageInFront = name;
}

/** After a browser's Back the next page may get the name of the one that was left. */
export function pageOpened(name: string) {
  openings.set(name, ++opened);
}

/** Counts a sheet as open until the returned function is called. */
export function sheetOpened(): () => void {
  const sheet = ++opened;
  sheets.add(sheet);
  return () => void sheets.delete(sheet);
}

export function formInFront(): string {
  const page = pageInFront();
  return [page, openings.get(page), ...sheets].join(' ');
}
