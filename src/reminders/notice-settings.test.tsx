import type { Session } from '@supabase/supabase-js';
import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import Notifications from '@/app/profile/notifications';
import { ensureNotifPermission, notifPermissionState, planNotice } from '@/core/notices';
import { deviceKeys } from '@/core/storage';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

jest.mock('@/core/notices', () => ({
  NOTIF_SUPPORTED: true,
  notifPermissionState: jest.fn(),
  ensureNotifPermission: jest.fn(),
  plannedNotices: async () => [],
  planNotice: jest.fn(),
}));

const master = () => screen.findByRole('switch', { name: t('notifications.master') });
const stored = async () => (await deviceKeys.notifPrefs('lan').read())?.enabled;

it('is on only once the device lets the app remind', async () => {
  jest.mocked(notifPermissionState).mockResolvedValue('canAsk');
  jest.mocked(ensureNotifPermission).mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  await openTestScreen(<Notifications />, { app: { session: { user: { id: 'lan' } } as Session } });
  expect(screen.getByRole('switch', { name: t('notifications.flowDaily') })).toBeDisabled();

  for (const allowed of [false, true]) {
    await fireEvent.press(await master());
    await fireEvent.press(await screen.findByRole('button', { name: t('primer.notifCta') }));
    await waitFor(async () => expect((await stored()) ?? false).toBe(allowed));
  }
  expect(await master()).toBeChecked();
  // What is switched on with it is planned, though nobody has opened the spending space.
  await waitFor(() => expect(planNotice).toHaveBeenCalledWith(expect.objectContaining({ id: 'hf-daily' })));
});
