import { addressOf, BACKEND_AWAY } from './requests';

type Transport = typeof fetch;

/**
 * What stands on the way answers in the backend's place: the sign-in page of a hotel's network with "OK", a gateway with
 * a page of its own or with nothing at all. Taken at its word it would end a session, or tell that a write was refused.
 * So it is no answer.
 */
export function fromBackend(transport: Transport): Transport {
  return async (input, options) => {
    const response = await transport(input, options);
    const { status } = response;
    const kind = response.headers.get('Content-Type');
    const isPage = kind?.startsWith('text/') ?? status === 200; // The backend says "nothing" with a status of its own.
    // Whoever gets no new token just now keeps the session, and asks again. 409: an earlier request is still renewing it.
    const isAway = status === 409 || status === 429 || status >= 500;
    const address = addressOf(input);
    // Tables and their functions never count how often they are asked; who stands before them does.
    const isStopped = status === 429 && address.includes('/rest/v1/');
    if (!isPage && !isStopped && !(isAway && address.includes('grant_type=refresh_token'))) return response;
    throw new TypeError(isAway ? BACKEND_AWAY : 'Network request failed');
  };
}
