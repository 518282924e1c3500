// An avatar value is the text in a record's `avatar_url`: empty, the id of one of the app's own pictures
// ("goal:07"), or the path of a stored photo.

export type ParsedAvatar =
  { kind: 'none' } | { kind: 'preset'; id: string } | { kind: 'remote'; path: string };

export const AVATAR_MAX_BYTES = 262_144;

function pathInLink(link: string): string {
  const [, ...rest] = link.split('/avatars/');
  try {
    return decodeURIComponent(rest.join('/avatars/').split('?')[0] ?? '');
  } catch {
    return '';
  }
}

export function parseAvatar(value: string | null | undefined): ParsedAvatar {
  if (!value) return { kind: 'none' };
  const link = value.startsWith('http');
  if (!link && value.includes(':')) return { kind: 'preset', id: value };
  const path = link ? pathInLink(value) : value;
  return path ? { kind: 'remote', path } : { kind: 'none' };
}

/** A record has one photo; a new one takes the old one's place. */
export function avatarPathFor(recordId: string): string {
  return `${recordId}.jpg`;
}

const storedPathOf = (value: string | null | undefined) => {
  const avatar = parseAvatar(value);
  return avatar.kind === 'remote' ? avatar.path : null;
};

/** The photo that nothing names any more once a record's value has changed. */
export function avatarFileToDelete(
  previous: string | null | undefined,
  next: string | null | undefined,
): string | null {
  const path = storedPathOf(previous);
  return path === storedPathOf(next) ? null : path;
}

type WithAvatar = { avatar_url: string | null };

export function avatarPathsToPurge(rows: readonly WithAvatar[]): string[] {
  return [...new Set(rows.flatMap((row) => storedPathOf(row.avatar_url) ?? []))];
}

/** Whose photos go with an account: the household's with its owner, else only the person's own. */
export function accountDeletionPurgeRows<Row extends WithAvatar>(account: {
  isOwner: boolean;
  me: Row | null;
  familyRows: readonly Row[];
}): Row[] {
  if (account.isOwner) return [...account.familyRows];
  return account.me ? [account.me] : [];
}

/** The size that a base64 text decodes to. */
export function base64Bytes(base64: string): number {
  const padding = base64.endsWith('==') ? 2 : base64.endsWith('=') ? 1 : 0;
  return Math.floor((base64.length * 3) / 4) - padding;
}

export function isAvatarTooBig(base64: string): boolean {
  return base64Bytes(base64) > AVATAR_MAX_BYTES;
}

/** The middle square of a picture; null when there is nothing to cut. */
export function centerSquare(width: number, height: number) {
  if (!(width > 0 && height > 0)) return null;
  const side = Math.floor(Math.min(width, height));
  if (Math.floor(width) === side && Math.floor(height) === side) return null;
  return {
    originX: Math.floor((width - side) / 2),
    originY: Math.floor((height - side) / 2),
    width: side,
    height: side,
  };
}
