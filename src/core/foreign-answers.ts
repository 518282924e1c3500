import { addressOf, BACKEND_AWAY } from './requests';

type Transport = typeof fetch;

/**
 * What stands on the way answers in the backend's place: the sign-in page of a hotel's network with "OK", a gateway with
 * a page of its own. Taken at its word it would end a session, or tell that a write was refused. So it is no answer.
 */
export function fromBackend(transport: Transport): Transport {
  return async (input, options) => {
    const response = await transport(input, options);
    const { status } = response;
    const isPage = response.headers.get('Content-Type')?.startsWith('text/') ?? false;
    // Whoever asks too often for a new token keeps the session; the client asks again.
    const isTooEarly = status === 429 && addressOf(input).includes('grant_type=refresh_token');
    if (!isPage && !isTooEarly) return response;
    throw new TypeError(status === 429 || status >= 500 ? BACKEND_AWAY : 'Network request failed');
  };
}
