import { Fragment, type PropsWithChildren, use, useEffect } from 'react';

import { AppContext, useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useToast } from '@/ui/toast';

/**
 * Says why the amounts of an open form are gone once somebody has changed the household's currency. It hears of that
 * before the next picture, in which the form itself may be gone: the spending ledger is then read anew.
 * Not `listening`, it keeps silent: a change that the person makes is no news.
 */
export function useCurrencyNotice(listening = true) {
  const t = useText();
  const showToast = useToast();
  const app = use(AppContext);
  useEffect(() => {
    if (!listening) return;
    let typedIn = app?.value().family?.base_currency;
    return app?.subscribe(() => {
      const currency = app.value().family?.base_currency;
      if (!currency || currency === typedIn) return;
      if (typedIn) showToast(t('errors.db.baseCurrencyChanged'), 'error');
      typedIn = currency;
    });
  }, [app, listening, showToast, t]);
}

/**
 * Stands around every form that takes amounts. Typed in the household's former currency, they would be saved as this
 * one's: so the form starts anew when somebody changes the currency, and the person reads why.
 */
export function TypedAmounts({ children }: PropsWithChildren) {
  const { baseCurrency } = useApp();
  useCurrencyNotice();
  return <Fragment key={baseCurrency}>{children}</Fragment>;
}
