export type Delimiter = '\t' | ';' | ',';

/** The delimiter that stands most often outside quotes; an earlier one of the list wins a tie. */
export function detectDelimiter(firstLine: string): Delimiter {
  const outside = firstLine.split('"').filter((_, index) => index % 2 === 0);
  const countOf = (delimiter: string) => outside.join('').split(delimiter).length;
  return (['\t', ';', ','] as const).reduce((best, next) => (countOf(next) > countOf(best) ? next : best));
}

export type MlRecord = {
  /** Its row in a spreadsheet, from 1: line breaks within a cell begin no other. */
  line: number;
  cells: string[];
};

/** The quote that ends a section; two in a row stand for one within it. */
function closingQuote(text: string, from: number): number {
  let at = text.indexOf('"', from);
  while (at >= 0 && text.charAt(at + 1) === '"') at = text.indexOf('"', at + 2);
  return at;
}

/** Cuts a file into its records; empty ones are left out. */
export function splitRecords(text: string, delimiter: Delimiter): MlRecord[] {
  const plain = new RegExp(`[^${delimiter}\\n]*`, 'y');
  const opening = new RegExp(`[^\\S\\n${delimiter}]*"`, 'y');
  const plainFrom = (at: number) => {
    plain.lastIndex = at;
    return plain.exec(text)?.[0] ?? '';
  };

  /**
   * The end of a quoted section that begins after `from`, or −1. A section over several lines must end
   * where its cell does: a single stray quote would take every line up to the next one into a note.
   */
  function sectionEnd(from: number): number {
    const end = closingQuote(text, from);
    const isWhole = !text.slice(from, end).includes('\n') || plainFrom(end + 1).trim() === '';
    return isWhole ? end : -1;
  }

  const records: MlRecord[] = [];
  let [at, line] = [0, 1];
  while (at < text.length) {
    const record: MlRecord = { line, cells: [] };
    do {
      if (record.cells.length > 0) at += 1;
      opening.lastIndex = at;
      const quoted = opening.test(text);
      const end = quoted ? sectionEnd(opening.lastIndex) : -1;
      let cell = '';
      if (end >= 0) {
        cell = text.slice(opening.lastIndex, end).replaceAll('""', '"');
        at = end + 1;
      }
      const rest = plainFrom(at);
      at += rest.length;
      record.cells.push(cell + (rest.endsWith('\r') ? rest.slice(0, -1) : rest));
    } while (text.charAt(at) === delimiter);
    // Past the line feed
    at += 1;
    line += 1;
    if (record.cells.some((cell) => cell.trim())) records.push(record);
  }
  return records;
}
