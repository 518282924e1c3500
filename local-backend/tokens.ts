import { createHmac } from 'node:crypto';

import { jwtVerify, SignJWT } from 'jose';

import { Failure } from './failure.ts';
import type { Person } from './person.ts';
import { publishableKey } from './settings.ts';

export type Tokens = ReturnType<typeof tokenService>;

const roles: Person['role'][] = ['anon', 'authenticated', 'service_role'];

export const bearerOf = (request: Request) =>
  /^Bearer (.+)$/i.exec(request.headers.get('authorization') ?? '')?.[1];

/** Signs and reads tokens, and finds out who sends a request. */
export function tokenService(secret: Uint8Array, serviceKey: string) {
  const sign = (claims: Record<string, unknown>, seconds: number, audience: string) =>
    new SignJWT(claims)
      .setProtectedHeader({ alg: 'HS256', typ: 'JWT' })
      .setIssuedAt()
      .setExpirationTime(`${seconds}s`)
      .setAudience(audience)
      .sign(secret);

  async function read(token: string, audience: string): Promise<Record<string, unknown>> {
    try {
      return (await jwtVerify(token, secret, { algorithms: ['HS256'], audience })).payload;
    } catch (error) {
      const expired = error instanceof Error && 'code' in error && error.code === 'ERR_JWT_EXPIRED';
      throw expired
        ? new Failure(401, 'PGRST303', 'JWT expired')
        : new Failure(401, 'PGRST301', 'JWT is not valid');
    }
  }

  /** The person behind an access token; the bare key stands for nobody signed in. */
  async function personOf(token: string | null | undefined, key = publishableKey): Promise<Person> {
    if (!token || token === publishableKey || token === serviceKey) {
      return { role: (token ?? key) === serviceKey ? 'service_role' : 'anon', claims: {} };
    }
    const claims = await read(token, 'authenticated');
    const role = roles.find((name) => name === claims.role);
    if (!role) throw new Failure(401, 'PGRST301', 'JWT is not valid');
    return { role, claims };
  }

  /** Refuses a request without a key of this project, as the platform's gateway does. */
  function checkKey(request: Request): string {
    const sent = [
      request.headers.get('apikey'),
      new URL(request.url).searchParams.get('apikey'),
      bearerOf(request),
    ];
    const known = sent.find((key) => key === publishableKey || key === serviceKey);
    if (!known)
      throw new Failure(401, 'no_api_key', sent[0] ? 'Invalid API key' : 'No API key found in request');
    return known;
  }

  return {
    sign,
    read,
    /** A code is short: only sealed with the secret can it be stored and sent in a link. */
    seal: (text: string) => createHmac('sha256', secret).update(text).digest('hex'),
    checkKey,
    personOf,
    personBehind: (request: Request) => personOf(bearerOf(request), checkKey(request)),
  };
}
