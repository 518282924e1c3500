/*
 * Gives browsers the same exports as the device's notices, so that callers need no branches of
 * their own: actions resolve without effect, and queries answer with empty lists or null.
 */
import type { Notice, NoticePermission, NoticePlan, PlannedNotice } from './notice-kinds';

// A browser tab that is closed cannot remind anybody, so browsers get no notices at all.

export const NOTIF_SUPPORTED = false;

/**
 * Not 'canAsk', since asking could never lead to a permission here.
 */
export const notifPermissionState = async (): Promise<NoticePermission> => 'blocked';
export const ensureNotifPermission = async (): Promise<boolean> => false;
export const nameNotices = async (_name: string): Promise<void> => {};
export const planNotice = async (_plan: NoticePlan): Promise<void> => {};
export const plannedNotices = async (): Promise<PlannedNotice[]> => [];
export const cancelNotice = async (_id: string): Promise<void> => {};
export const cancelAllNotices = async (): Promise<void> => {};
export const showNotice = async (
  _title: string,
  _body: string,
  _data: Record<string, unknown>,
): Promise<void> => {};
export const shownNotices = async (): Promise<Notice[]> => [];
export const removeShownNotices = async (): Promise<void> => {};
export const lastTappedNotice = async (): Promise<Notice | null> => null;
/**
 * Still returns a function, because callers call it to unsubscribe; the listener itself is never
 * called.
 */
export const onNotice = (_listener: (notice: Notice) => void) => () => {};
export const onNoticeTap = onNotice;
