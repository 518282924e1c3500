import { useStoredPhoto } from '@/core/avatar-links';
import { parseAvatar } from '@/core/avatars';

import { presetImageSource } from './picture-sets';

type Picture = NonNullable<ReturnType<typeof presetImageSource>>;

/** A picture of the app's own is fitted inside its frame, a photo fills it. */
export type AvatarSource =
  | { status: 'none' | 'loading'; source: null }
  | { status: 'ready'; source: Picture; kind: 'preset' }
  | { status: 'ready'; source: { uri: string }; kind: 'remote' };

/** What to draw for an avatar value. */
export function useAvatarSource(value: string | null | undefined): AvatarSource {
  const avatar = parseAvatar(value);
  const url = useStoredPhoto(avatar.kind === 'remote' ? avatar.path : null);
  if (avatar.kind === 'preset') {
    const source = presetImageSource(avatar.id);
    return source ? { status: 'ready', source, kind: 'preset' } : { status: 'none', source: null };
  }
  if (url === undefined) return { status: 'loading', source: null };
  return url ? { status: 'ready', source: { uri: url }, kind: 'remote' } : { status: 'none', source: null };
}
