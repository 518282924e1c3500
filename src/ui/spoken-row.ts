import type { ViewProps } from 'react-native';

/** A row of a table. Browsers let one walk from cell to cell; phones know no tables and say the whole row at once. */
export function spokenRow(
  name: string,
  cells: readonly (readonly [column: string, value: string])[],
): ViewProps {
  const spoken = cells.map((cell) => cell.join(' ')).join(', ');
  return { role: 'row', accessible: true, 'aria-label': `${name}: ${spoken}` };
}
