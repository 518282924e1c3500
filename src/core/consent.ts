import { supabase } from './backend';
import { BUILD } from './build';
import { type Outcome, succeeded } from './outcome';
import { order } from './server-functions';
import { POLICY_VERSION } from './settings';

export type RequiredPurpose = 'terms' | 'core_processing';
export type ConsentPurpose = RequiredPurpose | 'ai_processing';
export type ConsentChoices = Record<RequiredPurpose, boolean>;
export type ConsentRow = { purpose: string; granted: boolean; policy_version: string };

export const REQUIRED_PURPOSES: readonly RequiredPurpose[] = ['terms', 'core_processing'];

/** Nothing is ticked in advance. */
export const EMPTY_CHOICES: ConsentChoices = { terms: false, core_processing: false };

/** The required purposes not granted for this version of the terms, nor for a newer one that another device showed. */
export function missingRequired(rows: readonly ConsentRow[], version: string): RequiredPurpose[] {
  return REQUIRED_PURPOSES.filter(
    (purpose) => !rows.some((row) => row.purpose === purpose && row.granted && row.policy_version >= version),
  );
}

export function hasRequiredConsent(rows: readonly ConsentRow[], version: string): boolean {
  return missingRequired(rows, version).length === 0;
}

/** Whatever the version of the terms. */
export function isGranted(rows: readonly ConsentRow[], purpose: ConsentPurpose): boolean {
  return rows.find((row) => row.purpose === purpose)?.granted ?? false;
}

export function canSubmit(choices: ConsentChoices): boolean {
  return REQUIRED_PURPOSES.every((purpose) => choices[purpose]);
}

export async function fetchConsentRows(): Promise<Outcome<ConsentRow[]>> {
  return supabase.from('my_consent_status').select('purpose, granted, policy_version');
}

/** Writes one line into the person's consent log, for the terms now in force. */
export function recordConsent(purpose: ConsentPurpose, granted: boolean): Promise<Outcome> {
  return order('record_consent', {
    p_purpose: purpose,
    p_granted: granted,
    p_policy_version: POLICY_VERSION,
    p_app_version: `${BUILD.version} (${BUILD.commit})`,
  });
}

/** Stops at the first refusal; what was recorded before it stays. */
export async function recordConsents(choices: ConsentChoices): Promise<Outcome> {
  for (const purpose of REQUIRED_PURPOSES) {
    const outcome = await recordConsent(purpose, choices[purpose]);
    if (outcome.error) return outcome;
  }
  return succeeded();
}
