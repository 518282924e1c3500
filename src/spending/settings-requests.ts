import { supabase } from '@/core/backend';
import { normalizePayday } from '@/core/calendar';
import { fieldOf, textIn } from '@/core/field-of';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { ask, order, send } from '@/core/server-functions';
import { deviceKeys } from '@/core/storage';

import type { SpendingSettings } from './records';
import { myWalletAvatarPaths } from './wallet-requests';

/** The payday as this device last knew it, for the time until the server answers. */
export async function rememberedPayday(userId: string): Promise<number> {
  return normalizePayday(await deviceKeys.payday(userId).read());
}

async function rememberPayday(userId: string, payday: number): Promise<void> {
  await deviceKeys
    .payday(userId)
    .write(String(payday))
    .catch(() => {});
}

export async function fetchSettings(userId: string): Promise<Outcome<SpendingSettings>> {
  const { data, error } = await supabase
    .from('hf_user_settings')
    .select('payday, include_in_wealth')
    .maybeSingle();
  return error ? failed(error) : succeeded(await settingsIn(userId, data));
}

export type SettingsRow = { payday: number; include_in_wealth: boolean };

/** Whoever has none stored keeps the payday that this device remembers. */
export async function settingsIn(userId: string, row: SettingsRow | null): Promise<SpendingSettings> {
  const payday = row ? normalizePayday(row.payday) : await rememberedPayday(userId);
  await rememberPayday(userId, payday);
  return { payday, includeInWealth: row?.include_in_wealth ?? false };
}

/** What the change does not name stays. */
export async function saveSettings(userId: string, change: Partial<SpendingSettings>): Promise<Outcome> {
  const payday = change.payday === undefined ? undefined : normalizePayday(change.payday);
  if (payday !== undefined) await rememberPayday(userId, payday);
  return order('hf_save_settings', { p_payday: payday, p_include_in_wealth: change.includeInWealth });
}

/** The spending data is kept in one currency while the household has another. */
export type CurrencyPending = { from: string; to: string };

export async function fetchCurrencyPending(): Promise<Outcome<CurrencyPending | null>> {
  const { data, error } = await ask('hf_currency_status', {});
  return error ? failed(error) : succeeded(currencyPendingIn(data));
}

export function currencyPendingIn(answer: unknown): CurrencyPending | null {
  const [from, to] = [textIn(answer, 'from'), textIn(answer, 'to')];
  return fieldOf(answer, 'pending') === true && from && to ? { from, to } : null;
}

/** Divides every amount of the person's spending data by the rate. */
export async function convertMySpending(rate: number): Promise<Outcome> {
  return order('hf_convert_my_spending', { p_rate: rate });
}

/** Deletes the person's whole spending ledger. */
export async function deleteMyExpenseData(): Promise<Outcome> {
  // Afterwards nothing names the photos any more.
  const { data: photos } = await myWalletAvatarPaths();
  const { error } = await send('hf_delete_my_data', {});
  if (error) return failed(error);
  if (photos?.length)
    await supabase.storage
      .from('avatars')
      .remove(photos)
      .catch(() => {});
  return succeeded();
}
