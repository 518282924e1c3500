import { supabase } from './backend';

export type ServerAnswer = {
  /** Null when no answer arrived or it cannot be read. */
  body: unknown;
  /** Of a refusal. */
  httpStatus: number | null;
};

/** Calls an HTTP function. Never rejects. */
export async function answerOf(name: string, input: object): Promise<ServerAnswer> {
  let httpStatus: number | null = null;
  try {
    const { data, error, response } = await supabase.functions.invoke(name, { body: input });
    if (!error) return { body: data, httpStatus };
    httpStatus = response?.status ?? null;
    return { body: (await response?.json()) ?? null, httpStatus };
  } catch {
    return { body: null, httpStatus };
  }
}

/** The body of the answer, whatever its HTTP code says. */
export async function replyOf(name: string, input: object): Promise<unknown> {
  return (await answerOf(name, input)).body;
}
