import { act, render, screen, waitFor } from '@testing-library/react-native';
import { ImageManipulator } from 'expo-image-manipulator';
import { launchImageLibraryAsync } from 'expo-image-picker';
import { Text } from 'react-native';

import { replacePhoto, uploadAssetAvatar, uploadAvatarBytes } from './avatar-files';
import { clearAvatarCache, invalidateAvatar, renewPhotos, useStoredPhoto } from './avatar-links';
import {
  AVATAR_MAX_BYTES,
  avatarFileToDelete,
  avatarPathsToPurge,
  base64Bytes,
  centerSquare,
  isAvatarTooBig,
  parseAvatar,
} from './avatars';
import { failed, succeeded } from './outcome';
import { pickImageBase64, pickReceiptBase64 } from './photo-picking';

const mockFiles = new Set<string>();
const mockSign = jest.fn();
const mockRows = { found: true };

jest.mock('./backend', () => ({
  supabase: {
    storage: {
      from: () => ({
        upload: async (path: string) => {
          mockFiles.add(path);
          return { error: null };
        },
        remove: async (paths: string[]) => paths.forEach((path) => mockFiles.delete(path)),
        createSignedUrls: async (paths: string[]) => {
          await mockSign(paths);
          return {
            data: paths.map((path) => ({
              path,
              signedUrl: mockFiles.has(path) ? `https://${path}?${Math.random()}` : '',
            })),
          };
        },
      }),
    },
    from: () => ({
      select: () => ({ eq: async () => ({ data: [{}] }) }),
      update: () => ({
        eq: () => ({ select: async () => ({ data: mockRows.found ? [{}] : [], error: null }) }),
      }),
    }),
  },
}));
jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: jest.fn(),
  UIImagePickerPreferredAssetRepresentationMode: {},
}));
jest.mock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg', PNG: 'png' },
  ImageManipulator: { manipulate: jest.fn() },
}));

beforeEach(() => {
  mockFiles.clear();
  clearAvatarCache();
  mockSign.mockClear();
});

it.each([
  [null, { kind: 'none' }],
  ['', { kind: 'none' }],
  ['goal:07', { kind: 'preset', id: 'goal:07' }],
  ['abc.jpg', { kind: 'remote', path: 'abc.jpg' }],
  ['https://x/avatars/a%20b.jpg?token=1', { kind: 'remote', path: 'a b.jpg' }],
  ['https://x/avatars/?token=1', { kind: 'none' }],
  ['https://x/photos/a.jpg', { kind: 'none' }],
  ['https://x/avatars/%E0%A4%A', { kind: 'none' }],
])('reads the avatar value %p', (value, avatar) => {
  expect(parseAvatar(value)).toEqual(avatar);
});

it('knows which files nothing names any more', () => {
  expect(avatarFileToDelete('a.jpg', 'https://x/avatars/a.jpg?t')).toBeNull();
  expect([avatarFileToDelete('a.jpg', 'goal:07'), avatarFileToDelete('goal:07', null)]).toEqual([
    'a.jpg',
    null,
  ]);
  const rows = ['a.jpg', 'goal:07', '', 'a.jpg', 'b.jpg'].map((avatar_url) => ({ avatar_url }));
  expect(avatarPathsToPurge(rows)).toEqual(['a.jpg', 'b.jpg']);
});

it('measures pictures', () => {
  expect(centerSquare(4000, 3000)).toEqual({ originX: 500, originY: 0, width: 3000, height: 3000 });
  expect([centerSquare(512, 512), centerSquare(0, 10)]).toEqual([null, null]);
  const base64 = (bytes: number) => Buffer.alloc(bytes).toString('base64');
  expect([0, 1, 2, 3, 4].map((bytes) => base64Bytes(base64(bytes)))).toEqual([0, 1, 2, 3, 4]);
  expect([AVATAR_MAX_BYTES, AVATAR_MAX_BYTES + 1].map((bytes) => isAvatarTooBig(base64(bytes)))).toEqual([
    false,
    true,
  ]);
});

it('never leaves a record without its photo', async () => {
  const refused = async () => failed({ code: '42501', message: '' });
  const unanswered = async () => failed({ message: 'Network request failed' });
  mockFiles.add('old.jpg');
  expect((await replacePhoto('AAAA', 'new', 'old.jpg', refused)).error?.code).toBe('42501');
  expect([...mockFiles]).toEqual(['old.jpg']);
  await replacePhoto('AAAA', 'new', 'old.jpg', unanswered);
  expect([...mockFiles]).toEqual(['old.jpg', 'new.jpg']);
  await replacePhoto('AAAA', 'new', 'new.jpg', refused);
  expect(mockFiles).toContain('new.jpg');
  expect(await replacePhoto('AAAA', 'new', 'old.jpg', async () => succeeded())).toEqual(succeeded('new.jpg'));
  expect([...mockFiles]).toEqual(['new.jpg']);
  mockRows.found = false;
  expect((await uploadAssetAvatar('AAAA', 'hidden')).error?.code).toBe('42501');
  mockRows.found = true;
  expect([...mockFiles]).toEqual(['new.jpg']);
});

it('shows photos through one request a turn, and a new one at once', async () => {
  const Photo = ({ path }: { path: string }) => (
    <Text testID={path}>{useStoredPhoto(path) ?? 'loading'}</Text>
  );
  const shown = () => screen.getAllByTestId(/jpg/).map((photo) => photo.props.children);
  mockFiles.add('a.jpg');
  const photos = ['a.jpg', 'a.jpg', 'missing.jpg'].map((path, index) => <Photo key={index} path={path} />);
  await render(<>{photos}</>);
  await waitFor(() => expect(shown()).not.toContain('loading'));
  const [first, second, missing] = shown();
  expect(mockSign.mock.calls).toEqual([[['a.jpg', 'missing.jpg']]]);
  expect([first, missing]).toEqual([second, '']);
  await act(() => uploadAvatarBytes('AAAA', 'a'));
  await waitFor(() => expect(shown()[0]).toMatch(/a\.jpg/));
  expect(shown()[0]).not.toBe(first);
  expect(mockSign).toHaveBeenCalledTimes(2);
  await act(() => invalidateAvatar('b.jpg'));
  expect(mockSign).toHaveBeenCalledTimes(2);
  // Somebody else's new photo has the same path, too; the former one stays until it is there.
  const former = shown()[0];
  let answer = () => {};
  mockSign.mockReturnValueOnce(new Promise<void>((resolve) => (answer = resolve)));
  await act(() => renewPhotos());
  await waitFor(() => expect(mockSign).toHaveBeenCalledTimes(3));
  expect(shown()[0]).toBe(former);
  answer();
  await waitFor(() => expect(shown()[0]).not.toBe(former));
  expect(mockSign.mock.calls.at(-1)).toEqual([['a.jpg', 'missing.jpg']]);
});

it('cuts and shrinks a picked photo, and says so when it is none', async () => {
  const steps: object[] = [];
  const sources: unknown[] = [];
  const seeThrough =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
  let base64 = 'AAAA';
  let size = { width: 0, height: 0 };
  jest.spyOn(ImageManipulator, 'manipulate').mockImplementation((source, bounds) => {
    sources.push(source);
    const scale = Math.min(1, (bounds?.maxWidth ?? Infinity) / Math.max(size.width, size.height));
    const image = {
      width: size.width * scale,
      height: size.height * scale,
      saveAsync: async ({ format }: { format: string }) => ({
        base64: format === 'png' ? seeThrough : base64,
      }),
    };
    const drawing = {
      crop: (step: object) => steps.push(step),
      resize: (step: object) => steps.push(step),
      renderAsync: async () => image,
    };
    return drawing as never;
  });
  const pick = (width: number, height: number, mimeType = 'image/jpeg') => {
    size = { width, height };
    // Not every device tells the size.
    const photo = { uri: 'file:///a', width: 0, height: 0, mimeType };
    jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [photo] });
  };
  pick(16_384, 12_288);
  expect(await pickImageBase64()).toEqual(succeeded('AAAA'));
  pick(300, 300);
  await pickImageBase64();
  expect(steps).toEqual([centerSquare(2048, 1536), { width: 512 }]);
  steps.length = 0;
  pick(3000, 4000);
  await pickReceiptBase64();
  pick(800, 600);
  await pickReceiptBase64();
  expect(steps).toEqual([{ height: 1024 }]);
  expect(sources).not.toContainEqual(expect.stringMatching('image/bmp'));
  pick(300, 300, 'image/png');
  expect(await pickImageBase64()).toEqual(succeeded('AAAA'));
  expect(sources.at(-1)).toMatch(/^data:image\/bmp;base64,Qk/);
  base64 = '';
  expect((await pickImageBase64()).error?.message).toBe(
    "Couldn't read that picture. Please try a different one.",
  );
  const showWork = jest.fn();
  jest.mocked(launchImageLibraryAsync).mockImplementation(async () => {
    expect(showWork).toHaveBeenCalled(); // The answer may come long after the picker has closed.
    return { canceled: true, assets: null };
  });
  expect(await pickImageBase64(showWork)).toEqual(succeeded(null));
});
