import { createContext, type PropsWithChildren, use, useEffect, useState, useSyncExternalStore } from 'react';

import { useLanguage } from '@/i18n/text';

import { type AppStore, createAppStore } from './app-store';
import type { AppValue } from './app-value';
import { currencyMeta } from './currencies';
import { watchLedger, watchSession } from './triggers';

export type AppSource = { subscribe: (listener: () => void) => () => void; value: () => AppValue };

export const AppContext = createContext<AppSource | null>(null);

/** Holds the session and the household for the whole app. */
export function AppProvider({ children }: PropsWithChildren) {
  const [store] = useState(createAppStore);
  useEffect(() => store.start(), [store]);
  return (
    <AppContext value={store}>
      <Triggers loadEnd={store.loadEnd} followChange={store.followChange} />
      {children}
    </AppContext>
  );
}

function Triggers({ loadEnd, followChange }: Pick<AppStore, 'loadEnd' | 'followChange'>) {
  const { session, family } = useApp();
  const userId = session?.user.id;
  const familyId = family?.id;
  useEffect(() => (userId ? watchSession() : undefined), [userId]);
  useEffect(() => {
    if (!userId) return undefined;
    return watchLedger(familyId, userId, (told) => void followChange(told), loadEnd);
  }, [userId, familyId, followChange, loadEnd]);
  return null;
}

/** Gives a new value only when a field that was read from the last one has changed. */
function watchFields(source: AppSource): () => AppValue {
  const read = new Set<PropertyKey>();
  const viewOf = (value: AppValue) =>
    new Proxy(value, {
      get(_value, field) {
        read.add(field);
        return Reflect.get(latest, field);
      },
    });
  let latest = source.value();
  let view = viewOf(latest);
  return () => {
    const [before, now] = [latest, source.value()];
    latest = now;
    if ([...read].some((field) => !Object.is(Reflect.get(before, field), Reflect.get(now, field))))
      view = viewOf(now);
    return view;
  };
}

/**
 * The app state. A component draws again only for the fields it reads, so a refresh that brings
 * nothing new draws nothing.
 */
export function useApp(): AppValue {
  const source = use(AppContext);
  if (!source) throw new Error('useApp phải nằm trong <AppProvider>');
  const [current] = useState(() => watchFields(source));
  useLanguage(); // Errors and amounts are texts in the language in force.
  return useSyncExternalStore(source.subscribe, current, current);
}

/** Decimals of a currency, by default of the household's. */
export function useMoneyDecimals(currency?: string): number {
  const { baseCurrency } = useApp();
  return currencyMeta(currency ?? baseCurrency).decimals;
}
