/*
 * Defines the error that carries an HTTP status beside a database code, and turns whatever was
 * thrown into it. `asFailure` passes a `Failure` through unchanged, chooses a status for database
 * errors, and logs anything else before hiding it behind a general 500.
 */
import { isRecord } from './settings.ts';

/** A refusal in the words and with the status of the platform. */
export class Failure extends Error {
  readonly status: number;
  readonly code: string;
  readonly details: string | null;
  readonly hint: string | null;

  constructor(
    status: number,
    code: string,
    message: string,
    details: string | null = null,
    hint: string | null = null,
  ) {
    super(message);
    this.status = status;
    this.code = code;
    this.details = details;
    this.hint = hint;
  }
}

const statusByClass: Record<string, number> = {
  '08': 503,
  '09': 500,
  '0L': 403,
  '0P': 403,
  '25': 500,
  '28': 403,
  '2D': 500,
  '38': 500,
  '39': 500,
  '3B': 500,
  '40': 500,
  '53': 503,
  '54': 500,
  '55': 500,
  '57': 500,
  '58': 500,
  P0: 500,
  XX: 500,
};
/**
 * Searched before the classes: 23505 gives 409 here, 40001 gives 500 through class 40, and 23502
 * is in neither table and gives 400.
 */
const statusByCode: Record<string, number> = {
  '23503': 409,
  '23505': 409,
  '25006': 405,
  '42883': 404,
  '42P01': 404,
  '42P17': 500,
  P0001: 400,
};

/** Turns an error of the database into the platform's answer; anything else is a fault of this server. */
export function asFailure(error: unknown, signedIn: boolean): Failure {
  if (error instanceof Failure) return error;
  if (error instanceof URIError) return new Failure(400, 'PGRST125', 'Invalid path specified in request URL');
  const text = (value: unknown) => (typeof value === 'string' && value !== '' ? value : null);
  // Five digits or capitals are the form of a Postgres code; this keeps out codes such as
  // `ECONNREFUSED`.
  if (!isRecord(error) || typeof error.code !== 'string' || !/^[0-9A-Z]{5}$/.test(error.code)) {
    console.error(error);
    return new Failure(500, 'XX000', 'The local backend failed. Its console says more.');
  }
  const { code } = error;
  // SQL can choose the status itself: code `PT402` answers with 402. Without a match `chosen` is
  // null and the `??` below goes on to the tables.
  const chosen = /^PT([1-5]\d\d)$/.exec(code);
  const status =
    (chosen && Number(chosen[1])) ??
    (code === '42501'
      ? signedIn
        ? 403
        : 401
      : (statusByCode[code] ?? statusByClass[code.slice(0, 2)] ?? 400));
  return new Failure(status, code, text(error.message) ?? code, text(error.detail), text(error.hint));
}
