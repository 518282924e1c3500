import { useEffect, useState } from 'react';

import type { Language, TextKey } from '@/i18n/text';

import { supabase } from './backend';
import { recordConsent } from './consent';
import { onDeparture } from './departure';
import { fieldOf } from './field-of';
import { failed, type Outcome, succeeded } from './outcome';
import { painted } from './painted';
import { replyOf } from './server-call';
import { POLICY_VERSION } from './settings';

export type AiStatus = {
  /** Switched on for the signed-in person. */
  enabled: boolean;
  /** They agreed to it under the present terms. */
  consented: boolean;
};

export async function readAiStatus(): Promise<Outcome<AiStatus>> {
  const { data, error } = await supabase.rpc('ai_status', { p_policy_version: POLICY_VERSION });
  if (error) return failed(error);
  return succeeded({
    enabled: fieldOf(data, 'enabled') === true,
    consented: fieldOf(data, 'consented') === true,
  });
}

/** A status that cannot be read counts as switched off. */
export async function fetchAiStatus(): Promise<AiStatus> {
  return (await readAiStatus()).data ?? { enabled: false, consented: false };
}

// A screen opened later starts from the latest answer while it asks again. The next person gets a record of their
// own: an answer still on its way lands in the former one.
let lastKnown = { enabled: false };
onDeparture(() => {
  lastKnown = { enabled: false };
});

/** Apart from the hook: compiled, that would look up `lastKnown` only after the answer. */
async function askWhetherEnabled(): Promise<boolean> {
  const known = lastKnown;
  await painted(); // The screen that asks comes first.
  known.enabled = (await fetchAiStatus()).enabled;
  return known.enabled;
}

/** Whether screens show their ways into the assistant; asks only while `ask` holds. */
export function useAiEnabled(ask: boolean): boolean {
  const [enabled, setEnabled] = useState(lastKnown.enabled);
  useEffect(() => {
    if (!ask) return;
    let late = false;
    void askWhetherEnabled().then((answer) => {
      if (!late) setEnabled(answer);
    });
    return () => {
      late = true;
    };
  }, [ask]);
  return ask && enabled;
}

export function setAiConsent(granted: boolean): Promise<Outcome> {
  return recordConsent('ai_processing', granted);
}

export type AiRequest = {
  /** Spending entries from a text or from a receipt, or assets from a text. */
  action: 'txns' | 'receipt' | 'assets';
  text: string;
  /** A JPEG in base64. */
  image?: string | null;
  categories?: readonly { id: string; label: string; kind: 'expense' | 'income' }[];
  wallets?: readonly { id: string; name: string }[];
  today: string;
  lang: Language;
  /** The household's: amounts in another one would be taken for it. */
  currency: string;
};

const failKeys = {
  budget: 'ai.failQuota',
  quota: 'ai.failQuota',
  disabled: 'ai.off',
  not_configured: 'ai.off',
  consent: 'ai.failConsent',
  provider_error: 'ai.failError',
  invalid: 'ai.failError',
  error: 'ai.failError',
} as const satisfies Record<string, TextKey>;

export type AiFail = keyof typeof failKeys;
export type AiResult =
  /** `leftOut` counts what has no amount, or one in another currency. */
  { ok: true; items: unknown[]; leftOut?: number } | { ok: false; fail: AiFail };

const isFail = (status: unknown): status is AiFail =>
  typeof status === 'string' && Object.hasOwn(failKeys, status);

export function aiFailKey(fail: AiFail): TextKey {
  return failKeys[fail];
}

/** Never rejects. The items are as the model wrote them: `txnRowsOf` and `assetRowsOf` make them fit. */
export async function callAi(request: AiRequest): Promise<AiResult> {
  const reply = await replyOf('ai', { ...request, policy: POLICY_VERSION });
  const status = fieldOf(reply, 'status');
  const items = fieldOf(reply, 'items');
  const leftOut = fieldOf(reply, 'left_out');
  if (status === 'ok' && Array.isArray(items))
    return { ok: true, items, leftOut: typeof leftOut === 'number' ? leftOut : undefined };
  return { ok: false, fail: isFail(status) ? status : 'error' };
}
