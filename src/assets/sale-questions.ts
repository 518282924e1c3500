import { useState } from 'react';

import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { calendarDayOf } from '@/core/dates';
import { useToday } from '@/core/present-day';
import type { Asset, AssetCategory } from '@/core/records';
import { useText } from '@/i18n/text';
import { useSoldForLess } from '@/ledger/sold-all';
import { ACCOUNTS } from '@/ledger/value-rules';
import { useAfterSheet } from '@/ui/after-sheet';
import { useConfirm } from '@/ui/confirm';
import type { Refusal } from '@/ui/refusal';

import type { TxnDraft, TxnView } from './txn-draft';

/** The asset that is turned into money, unless its quantity or what it was worth says how much of it. */
export function plainlySold({ type, valueBefore }: TxnDraft, view: TxnView): Asset | null {
  const { heldToday, dest, paysOutside, foreignOut } = view;
  const isSale = {
    In: false,
    Out: valueBefore === '',
    Transfer: valueBefore === '' && dest !== null && ACCOUNTS.includes(dest.category),
    DebtPayment: !paysOutside,
  };
  return isSale[type] && foreignOut === 0 ? heldToday : null;
}

/** What people sell in parts, and for how many days a value of it will do to tell what a part has gained. */
const TRADED: Partial<Record<AssetCategory, number>> = {
  Gold: 31,
  WeddingGold: 31,
  Stock: 31,
  ETF: 31,
  MutualFund: 31,
  Bond: 31,
  Crypto: 7,
};

/**
 * Whether a part of an asset is sold by a value that nobody has looked at for long. One of five taels that have doubled since
 * would take two fifths of the cost with it, and gain nothing.
 */
export function isSoldAtOldValue(
  { type, date }: TxnDraft,
  asset: Asset,
  amount: number,
  today: string,
): boolean {
  const goodFor = TRADED[asset.category];
  const said = asset.revalued_on ?? calendarDayOf(asset.created_at);
  if ((type !== 'Out' && type !== 'Transfer') || !goodFor || !said || amount >= asset.current_value)
    return false;
  return date <= today && date > addDays(said, goodFor);
}

/** Asks what a sale leaves open of its asset: whether that was all of it, and what it was worth. */
export function useSaleQuestions(draft: TxnDraft, view: TxnView, unanswered: boolean) {
  const t = useText();
  const { money } = useApp();
  const confirm = useConfirm();
  const afterQuestion = useAfterSheet();
  const soldForLess = useSoldForLess(unanswered);
  const today = useToday();
  const [valueAsked, setValueAsked] = useState<Refusal>();

  /** Gives by how much less than on file all of it was sold, else 0; null where the sale has to wait. */
  async function ask(): Promise<number | null> {
    const sold = plainlySold(draft, view);
    if (!sold) return 0;
    const amount = Number(view.amount);
    const less = await soldForLess(sold, amount);
    if (less !== 0 || unanswered || !isSoldAtOldValue(draft, sold, amount, today)) return less;
    const types = await confirm({
      title: t('cashflowSheet.oldValueTitle', { name: sold.name, value: money(sold.current_value) }),
      message: t('cashflowSheet.oldValueMsg'),
      confirmLabel: t('cashflowSheet.oldValueType'),
      cancelLabel: t('cashflowSheet.oldValueKeep'),
    });
    // The question gives the focus back as it goes, and the field is to have it.
    if (types) afterQuestion(() => setValueAsked({ reason: t('cashflowSheet.oldValueAsked') }));
    return types === false ? 0 : null;
  }

  /** For the field of the value, while somebody who rather types it than to have the old one count has not. */
  const valueRefusal = draft.valueBefore === '' ? valueAsked : undefined;
  return { ask, valueRefusal };
}
