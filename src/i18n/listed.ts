import type { Translate } from './text';

/** Names in a row as the language writes them: "Rent, Food". */
export function listed(t: Translate, names: readonly string[]): string {
  return names.join(t('common.listComma'));
}
