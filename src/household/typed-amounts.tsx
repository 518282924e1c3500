import { Fragment, type PropsWithChildren, useEffect, useRef } from 'react';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useToast } from '@/ui/toast';

/**
 * Stands around every form that takes amounts. Typed in the household's former currency, they would be saved as this
 * one's: so the form starts anew when somebody changes the currency, and the person reads why.
 */
export function TypedAmounts({ children }: PropsWithChildren) {
  const t = useText();
  const showToast = useToast();
  const { baseCurrency } = useApp();
  const typedIn = useRef(baseCurrency);
  useEffect(() => {
    if (typedIn.current === baseCurrency) return;
    typedIn.current = baseCurrency;
    showToast(t('errors.db.baseCurrencyChanged'), 'error');
  }, [baseCurrency, showToast, t]);
  return <Fragment key={baseCurrency}>{children}</Fragment>;
}
