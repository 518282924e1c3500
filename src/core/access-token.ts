/** What an access token says of its session; nothing when it cannot be read. Only the server may trust it. */
export function claimsOf(accessToken: string | undefined): { session_id?: unknown; amr?: unknown } {
  try {
    const payload = accessToken?.split('.')[1] ?? '';
    return Object(JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/'))));
  } catch {
    return {};
  }
}
