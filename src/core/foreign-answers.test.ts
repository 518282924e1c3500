import { strayClient } from './backend';

const page = ['text/html', '<html>Welcome to our network</html>'] as const;
const refused = (code: string) =>
  ['application/json', JSON.stringify({ error_code: code, msg: code })] as const;

test.each([
  ['the sign-in page of a network', 200, page, true],
  ['the same, shown as a refusal', 511, page, true],
  ['a gateway that forbids', 403, page, true],
  ['a gateway that says nothing', 200, [null, null], true],
  ['a backend asked too often', 429, refused('over_request_rate_limit'), true],
  ['a slow backend that is still renewing it', 409, refused('conflict'), true],
  ['a backend that knows the session no more', 400, refused('refresh_token_not_found'), false],
])(
  '%s (%i) ends a session that has to be renewed: only if the last',
  async (_, status, [type, body], mayAskAgain) => {
    const reply = jest
      .spyOn(globalThis, 'fetch')
      .mockImplementation(
        async () => new Response(body, { status, headers: type ? { 'Content-Type': type } : {} }),
      );
    jest.useFakeTimers();
    const renewal = strayClient().auth.refreshSession({ refresh_token: 'old' });
    await jest.advanceTimersByTimeAsync(60_000);
    // Only after a failure of this name does the client keep the session.
    expect((await renewal).error?.name === 'AuthRetryableFetchError').toBe(mayAskAgain);
    jest.useRealTimers();
    reply.mockRestore();
  },
);
