/** Where the tap on a notice leads; others only open the app. */
export type NotifRoute = 'monthClose' | 'addTxn';

const taken = new Set<string>();
let pending: NotifRoute | null = null;

export function notifRouteKeyOf(data: unknown): NotifRoute | null {
  const { route }: { route?: unknown } = Object(data);
  return route === 'monthClose' || route === 'addTxn' ? route : null;
}

/** Whether the tap is a new one: the device reports the tap that opened the app twice. */
export function takeNotifTap(sourceId: string, route: NotifRoute): boolean {
  if (taken.has(sourceId)) return false;
  taken.add(sourceId);
  pending = route;
  return true;
}

/** The tap that nobody has followed yet. */
export const pendingNotifRoute = (): NotifRoute | null => pending;

export function clearPendingNotifRoute(): void {
  pending = null;
}
