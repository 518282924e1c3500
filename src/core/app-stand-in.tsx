import { type PropsWithChildren, useEffect, useState } from 'react';

import { currentLanguage } from '@/i18n/text';

import { AppContext, type AppSource } from './app-state';
import { START } from './app-transitions';
import { type AppOperations, type AppValue, createAppView } from './app-value';
import { NO_HOUSEHOLD } from './household';
import { createListeners } from './listeners';

const notGiven = async () => {
  throw new Error('The stand-in has no such operation.');
};

const operations: AppOperations = {
  startDemo: () => {},
  exitDemo: () => {},
  refresh: async () => {},
  clearError: () => {},
  refreshConsent: async () => null,
  requestRightsData: () => {},
  toggleBalances: () => {},
  signOut: notGiven,
  createFamily: notGiven,
  saveGoal: notGiven,
  setGoalAllocations: notGiven,
  setGoalArchived: notGiven,
  deleteGoal: notGiven,
};

const viewOf = createAppView(operations);

/** The fields given, and what follows from them: live figures, rights, texts of amounts. */
export function standInValue(given: Partial<AppValue>): AppValue {
  const session = given.session ?? null;
  const state = {
    ...START,
    session,
    demo: given.demo ?? false,
    hideBalances: given.hideBalances ?? false,
    loading: false,
    consentOk: true,
    loadedFor: session?.user.id ?? null,
    household: { ...NO_HOUSEHOLD, ...given },
    householdKnown: true,
    goalsKnown: true,
  };
  return { ...viewOf(state, currentLanguage()), ...given };
}

function createSource(given: Partial<AppValue>) {
  let value = standInValue(given);
  const { subscribe, notify } = createListeners();
  return {
    subscribe,
    value: () => value,
    give(next: Partial<AppValue>) {
      value = standInValue(next);
      notify();
    },
  } satisfies AppSource & { give: (next: Partial<AppValue>) => void };
}

/** Stands in for `AppProvider` in tests and in the gallery, without a backend. */
export function AppStandIn({ children, ...given }: PropsWithChildren<Partial<AppValue>>) {
  const [source] = useState(() => createSource(given));
  useEffect(() => source.give(given));
  return <AppContext value={source}>{children}</AppContext>;
}
