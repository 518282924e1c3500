import { fxAutofillStep } from '@/core/exchange-rate';
import { useKeptState } from '@/core/kept-form';

type Held = { amount: string; lastAuto: string | null; converted: string | null };

/**
 * A money text that follows a converted amount, as long as the person has not typed an own one. The `foreign` number itself
 * is none: they typed it before they chose its currency.
 */
export function useConvertedAmount(converted: string | null, foreign: string) {
  const [held, setHeld] = useKeptState<Held>('new asset value', () => ({
    amount: '',
    lastAuto: null,
    converted: null,
  }));
  if (held.converted !== converted) {
    const lastAuto = held.amount === foreign ? foreign : held.lastAuto;
    const step = fxAutofillStep(held.amount, lastAuto, converted);
    setHeld({ ...held, ...(step && { amount: step.value, lastAuto: step.lastAuto }), converted });
  }
  return {
    amount: held.amount,
    type: (amount: string) => setHeld({ ...held, amount }),
    /** Whether there is a converted amount that the field does not show. */
    differs: converted !== null && converted !== held.amount,
    apply: () => setHeld({ amount: converted ?? '', lastAuto: converted, converted }),
  };
}
