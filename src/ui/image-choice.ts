import type { PhotoReport } from '@/core/avatar-files';
import { parseAvatar } from '@/core/avatars';
import type { TextKey, Translate } from '@/i18n/text';

import type { ImageSet } from './picture-sets';

/** What a form holds as a record's picture until it is saved. */
export type ImageChoice =
  | { kind: 'default' }
  /** One of the app's own pictures. */
  | { kind: 'preset'; id: string }
  /** The record's photo, as its `avatar_url` names it. */
  | { kind: 'url'; url: string }
  /** A JPEG that is not stored yet. */
  | { kind: 'upload'; base64: string };

export function avatarUrlToValue(url: string | null | undefined): ImageChoice {
  const avatar = parseAvatar(url);
  if (avatar.kind === 'preset') return { kind: 'preset', id: avatar.id };
  return avatar.kind === 'remote' && url ? { kind: 'url', url } : { kind: 'default' };
}

/** The `avatar_url` to write with the record; undefined for a photo, which is stored on its own. */
export function avatarUrlOf(choice: ImageChoice): string | null | undefined {
  switch (choice.kind) {
    case 'default':
      return null;
    case 'preset':
      return choice.id;
    case 'url':
      return choice.url;
    case 'upload':
      return undefined;
  }
}

/** The photo to store on its own once the record is written, a JPEG in base64. */
export const photoIn = (choice: ImageChoice) => (choice.kind === 'upload' ? choice.base64 : undefined);

/** What to say after saving a record with its photo; `saved` where both are stored. */
export const photoSaid =
  (t: Translate, saved: TextKey) =>
  ({ photoLost }: PhotoReport) =>
    photoLost ? { problem: t('members.avatarSaveErr') } : t(saved);

export type TileRow =
  | { key: string; heading: ImageSet['labelKey'] }
  /** Null keeps the place of a tile. */
  | { key: string; set: ImageSet['labelKey']; tiles: readonly (ImageSet['items'][number] | null)[] };

/** The sets in rows of equally many tiles, each set under its heading. */
export function buildRows(sets: readonly ImageSet[], columns: number): TileRow[] {
  return sets.flatMap(({ key, labelKey, items }) => {
    const rows: TileRow[] = [{ key, heading: labelKey }];
    for (let start = 0; start < items.length; start += columns) {
      const tiles = Array.from({ length: columns }, (_, place) => items[start + place] ?? null);
      rows.push({ key: `${key} ${start}`, set: labelKey, tiles });
    }
    return rows;
  });
}
