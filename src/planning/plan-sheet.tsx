import { type ComponentProps, type ReactNode, useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { AmountPanel } from '@/entry/amount-panel';
import { useText } from '@/i18n/text';
import { HfLookPicker } from '@/spending-ui/looks/look-picker';
import { Button } from '@/ui/button';
import { Sheet } from '@/ui/sheet';

/** What opens in place of the form until "Done" leads back to it. */
export type PlanPage = 'look' | 'amount' | 'further';

type PlanSheetProps = {
  title: string;
  /** Of the window height. */
  maxHeightRatio: number;
  onClose: () => void;
  save: { busy: boolean; ready: boolean; onPress: () => void };
  look: ComponentProps<typeof HfLookPicker> & { title: string };
  amount: { title: string; value: number; onChange: (amount: number) => void };
  /** A page that only this form has; `above` stays in place while the rest scrolls. */
  further?: { title: string; above: ReactNode; done: string; content: ReactNode };
  /** The form itself, whose fields open the pages. */
  children: (open: (page: PlanPage) => void) => ReactNode;
};

/** The form of a budget, a fund or a subscription, with pages of its own for the look and the amount. */
export function PlanSheet({
  title,
  maxHeightRatio,
  onClose,
  save,
  look: { title: lookTitle, ...look },
  amount,
  further,
  children,
}: PlanSheetProps) {
  const t = useText();
  const { baseCurrency } = useApp();
  const decimals = useMoneyDecimals();
  const [page, setPage] = useState<PlanPage | null>(null);
  const toForm = () => setPage(null);

  const titles = { look: lookTitle, amount: amount.title, further: further?.title ?? '' };
  const buttons = {
    look: <Button title={t('common.done')} onPress={toForm} />,
    amount: undefined,
    further: <Button title={further?.done ?? ''} onPress={toForm} />,
  };
  const saveButton = (
    <Button
      title={t(save.busy ? 'common.saving' : 'flow.add.save')}
      disabled={save.busy || !save.ready}
      onPress={save.onPress}
    />
  );
  return (
    <Sheet
      visible
      onClose={onClose}
      title={title}
      maxHeightRatio={maxHeightRatio}
      sub={page ? { title: titles[page], onClose: toForm } : undefined}
      above={page === 'further' && further?.above}
      below={page ? buttons[page] : saveButton}
      busy={save.busy}
    >
      {page === null && children(setPage)}
      {page === 'look' && <HfLookPicker {...look} />}
      {page === 'amount' && (
        <AmountPanel
          initial={amount.value}
          currency={baseCurrency}
          decimals={decimals}
          onDone={(value) => {
            amount.onChange(value);
            toForm();
          }}
        />
      )}
      {page === 'further' && further?.content}
    </Sheet>
  );
}
