import { listed } from '@/i18n/listed';
import type { Translate } from '@/i18n/text';

/** Who holds something: the members' names, or that it is shared when nobody is named. */
export function ownerLabelOf(
  t: Translate,
  ids: readonly string[],
  names: ReadonlyMap<string, string>,
): string {
  return ids.length === 0
    ? t('dashboard.shared')
    : listed(
        t,
        ids.map((id) => names.get(id) ?? '—'),
      );
}
