import { addressOf } from './requests';

type Transport = typeof fetch;

const SIGNS_IN = /\/auth\/v1\/(token|verify|signup)\b/;

/**
 * Hides when a new token ends by the server's clock, so that the client counts its length from now on, by the clock that
 * it asks later. On a device whose clock is fast it would else renew the token before every request.
 */
export function lifeFromNow(transport: Transport): Transport {
  return async (input, options) => {
    const response = await transport(input, options);
    if (!SIGNS_IN.test(addressOf(input))) return response;
    const read: () => Promise<unknown> = response.json.bind(response);
    const withoutEnd = async () => {
      const { expires_at: _, ...answer }: { expires_at?: unknown } = Object(await read());
      return answer;
    };
    return Object.defineProperty(response, 'json', { value: withoutEnd, configurable: true });
  };
}
