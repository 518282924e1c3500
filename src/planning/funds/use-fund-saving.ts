import { useState } from 'react';

import { leavesOpen, type Outcome, succeeded } from '@/core/outcome';
import { randomId } from '@/core/random-id';
import { useHf } from '@/spending/hf-provider';
import { latestOf } from '@/spending/latest-record';
import { fetchFunds, saveFund } from '@/spending/planning-requests';
import type { Fund } from '@/spending/records';
import { saveWallet, type WalletInput } from '@/spending/wallet-requests';

import { type FundForm, fundInputOf, newWalletOf } from './fund-form';

type FundSaving = {
  /** The fund as the ledger has it by now. */
  stored: Fund | null;
  send: (form: FundForm) => Promise<Outcome<string>>;
};

/**
 * Saves a fund, and before it the wallet that is made for it. Whatever of the two was stored although the save failed,
 * the next save goes on with it and makes no second one.
 */
export function useFundSaving(
  fund: Fund | null,
  opened: FundForm,
  change: (part: Partial<FundForm>) => void,
): FundSaving {
  const { funds, myWallets, reload } = useHf();
  // A wallet that was sent without a clear answer. Sent again just so, it is stored once.
  const [openWallet, setOpenWallet] = useState<WalletInput | null>(null);
  const [formName] = useState(randomId);
  // The wallet of a new fund that was sent so.
  const [openFundIn, setOpenFundIn] = useState<string | null>(null);
  const stored =
    funds.find(({ id, wallet_id: wallet }) => (fund ? id === fund.id : wallet === openFundIn)) ?? fund;

  async function walletFor(form: FundForm): Promise<Outcome<string>> {
    if (form.walletId) return succeeded(form.walletId);
    const wallet = openWallet ?? newWalletOf(form, myWallets);
    const made = await saveWallet({ ...wallet, formName });
    setOpenWallet(made.error && leavesOpen(made.error) ? wallet : null);
    if (made.data) change({ walletId: made.data });
    return made;
  }

  async function store(form: FundForm): Promise<Outcome<string>> {
    const wallet = await walletFor(form);
    if (wallet.error) return wallet;
    const latest = await latestOf(stored, fetchFunds);
    if (latest.error) return latest;
    const saved = await saveFund(fundInputOf(form, wallet.data, latest.data, fund && opened));
    if (saved.error && leavesOpen(saved.error)) setOpenFundIn(wallet.data);
    return saved;
  }

  async function send(form: FundForm) {
    const saved = await store(form);
    // Its wallet may be there all the same, or the refusal is about something that this device has not read yet.
    if (saved.error && !leavesOpen(saved.error)) void reload();
    return saved;
  }

  return { stored, send };
}
