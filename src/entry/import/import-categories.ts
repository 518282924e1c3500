import type { ImportCategories } from '@/spending/import-requests';
import { nameKey } from '@/spending/name-key';
import type { Category, TxnKind } from '@/spending/records';

import { textsOfEveryLanguage } from './every-language';
import type { MlOp } from './import-plan';
import { spellingsOf } from './money-lover-names';

/** What files call categories that the app has under another name, by its key. */
const FILE_NAMES: Readonly<Partial<Record<string, readonly string[]>>> = {
  food: ['Food & Beverage'],
  bills: ['Bills & Utilities', 'Hóa đơn & Tiện ích'],
  electricity: ['Electricity Bill', 'Hóa đơn điện'],
  water: ['Water Bill', 'Hóa đơn nước'],
  internet: ['Internet Bill', 'Hóa đơn internet'],
  phone_bill: ['Hóa đơn điện thoại'],
  rent: ['Rentals'],
  transport: ['Transportation', 'Di chuyển'],
  health: ['Health & Fitness', 'Sức khỏe'],
  education: ['Giáo dục'],
  pets: ['Vật nuôi'],
  other_expense: ['Other Expense', 'Các chi phí khác'],
};

export function categoryKey(kind: TxnKind, name: string): string {
  return `${kind} ${nameKey(name)}`;
}

/**
 * The ids of the person's categories: system ones by their key, all by `categoryKey` of their label, and the app's
 * own also by what they are called in its other languages and in files. Last come the names in former files: of categories
 * that were renamed or merged since.
 */
export async function categoryIdsByKey(
  myCategories: readonly Category[],
  labelOf: (category: Category) => string,
  former: ImportCategories = new Map(),
): Promise<Map<string, string>> {
  const textsOf = await textsOfEveryLanguage();
  const ids = new Map<string, string>();
  const add = (key: string, { id }: Category) => {
    if (!ids.has(key)) ids.set(key, id);
  };
  for (const category of myCategories) {
    if (category.system_key) add(category.system_key, category);
    add(categoryKey(category.kind, labelOf(category)), category);
  }
  for (const category of myCategories) {
    const key = category.system_key ?? category.default_key ?? '';
    for (const name of [...textsOf(`flow.cat.${key}`), ...(FILE_NAMES[key] ?? [])])
      for (const spelling of spellingsOf(name))
        // Nothing but signs is no name.
        if (/\p{L}/u.test(spelling)) add(categoryKey(category.kind, spelling), category);
  }
  for (const [key, id] of former) {
    const category = myCategories.find((mine) => mine.id === id);
    if (category) add(key, category);
  }
  return ids;
}

/** The category of an entry to save; transfers have none. */
export function categoryIdFor(op: MlOp, ids: ReadonlyMap<string, string>): string | null {
  return ids.get(op.system ?? categoryKey(op.kind, op.category ?? '')) ?? null;
}

export function systemKeysOf(myCategories: readonly Category[]): Set<string> {
  return new Set(myCategories.flatMap(({ system_key }) => system_key ?? []));
}
