import type { Session } from '@supabase/supabase-js';

import { type Language, t } from '@/i18n/text';

import { type AppState, consentHolds, userIdOf } from './app-transitions';
import type { SignOutOutcome } from './backend';
import { classifyWithFallback } from './errors';
import type { AllocationInput } from './goal-writes';
import { groupedBy } from './grouped';
import type { Household } from './household';
import { numberLocaleOf } from './language';
import { currencyMeta } from './currencies';
import { formatCompact, formatCurrency, HIDDEN_AMOUNT, roundTo } from './number-format';
import type { BackendError, Outcome } from './outcome';
import { applyPendingToAssets, applyPendingToLiabilities } from './pending';
import type { Pulse } from './pulse';
import type {
  Asset,
  Cashflow,
  FamilyMember,
  Goal,
  GoalAllocation,
  GoalInput,
  Liability,
  Role,
} from './records';
import { remember } from './remember';
import { canEditEntry, canManage, canWrite, isOwnerRole } from './roles';

/** What screens can do. These functions stay the same for the app's whole life. */
export type AppOperations = {
  startDemo: () => void;
  exitDemo: () => void;
  /** Reads the household anew; `quiet` without showing it. Never fails: see `error`. */
  refresh: (options?: { quiet?: boolean }) => Promise<void>;
  clearError: () => void;
  /** Reads the consent anew and gives `consentOk` as it stands then. Never fails. */
  refreshConsent: () => Promise<boolean | null>;
  /** Lets the household load for a person who has not agreed to the terms. */
  requestRightsData: () => void;
  /**
   * Signs out here at once, then on the server, or `everywhere`; resolves to who ended the session and never fails.
   * `idle`: nobody asked for it.
   */
  signOut: (options?: { everywhere?: boolean; idle?: boolean }) => Promise<SignOutOutcome>;
  toggleBalances: () => void;
  createFamily: (name: string, myName: string, baseCurrency?: string) => Promise<Outcome>;
  saveGoal: (input: GoalInput) => Promise<Outcome<Goal>>;
  setGoalAllocations: (goalId: string, items: readonly AllocationInput[]) => Promise<Outcome>;
  setGoalArchived: (goalId: string, archived: boolean) => Promise<Outcome>;
  deleteGoal: (goalId: string) => Promise<Outcome>;
};

export type AppValue = AppOperations &
  Household & {
    /** Null when signed out and in the demo. */
    session: Session | null;
    demo: boolean;
    /** The stored session is still being read. */
    loading: boolean;
    /** A load shows, or the first one for this person has not ended. */
    dataLoading: boolean;
    /** Until it holds, a missing `family` and empty lists only mean that nothing has been read. */
    householdKnown: boolean;
    /** Why the last load failed, as text. */
    error: string | null;
    goalsError: string | null;
    /** Until it holds, missing goals only mean that they have not been read. */
    goalsKnown: boolean;
    /** Assets and debts as they stand today, without the entries still to come. */
    liveAssets: readonly Asset[];
    liveLiabilities: readonly Liability[];
    me: FamilyMember | null;
    myRole: Role | null;
    canWrite: boolean;
    canManage: boolean;
    isOwner: boolean;
    canEditEntry: (entry: Partial<Pick<Cashflow, 'created_by' | 'created_at' | 'typed_at'>>) => boolean;
    ownersOf: (assetId: string) => readonly string[];
    allocationsOf: (goalId: string) => readonly GoalAllocation[];
    /** Grows with every load that did not fail. */
    wealthVersion: number;
    /** The latest changes heard of; null while none are known. */
    pulse: Pulse | null;
    consentOk: boolean | null;
    hideBalances: boolean;
    money: (amount: number, currency?: string) => string;
    /** A change of money: "+1,200 ₫", "−1,200 ₫". Its sign is hidden together with the amount. */
    signedMoney: (amount: number) => string;
    moneyShort: (amount: number) => string;
    baseCurrency: string;
  };

function loadErrorText(error: BackendError | null, language: Language): string | null {
  if (!error) return null;
  const found = classifyWithFallback(error, 'errors.loadFailed', { vi: language === 'vi' });
  return 'text' in found ? found.text : t(found.key);
}

const noOwners: readonly string[] = [];

/** Gives the value of `useApp` for a state. */
export function createAppView(operations: AppOperations) {
  const liveAssets = remember(applyPendingToAssets);
  const liveLiabilities = remember(applyPendingToLiabilities);

  const rights = remember((role: Role | null, userId: string | null) => ({
    myRole: role,
    canWrite: canWrite(role),
    canManage: canManage(role),
    isOwner: isOwnerRole(role),
    canEditEntry: ((entry) =>
      canEditEntry(
        role,
        { createdBy: entry.created_by, createdAt: entry.typed_at ?? entry.created_at },
        userId,
      )) satisfies AppValue['canEditEntry'],
  }));

  const ownersOf = remember(
    (owners: Household['assetOwners']) => (assetId: string) => owners[assetId] ?? noOwners,
  );

  const allocationsOf = remember((rows: Household['goalAllocations']) => {
    const byGoal = groupedBy(rows, ({ goal_id }) => goal_id);
    return (goalId: string): readonly GoalAllocation[] => byGoal.get(goalId) ?? [];
  });

  const moneyTexts = remember((hidden: boolean, baseCurrency: string, language: Language) => {
    const locale = numberLocaleOf(language);
    const { decimals } = currencyMeta(baseCurrency);
    // Half a cent counts as in sums, so that the parts shown add up to the whole.
    const rounded = (amount: number, currency: string) => roundTo(amount, currencyMeta(currency).decimals);
    const money = (amount: number, currency = baseCurrency) =>
      hidden ? HIDDEN_AMOUNT : formatCurrency(rounded(amount, currency), currency, locale);
    return {
      money,
      signedMoney: (amount: number) =>
        (!hidden && rounded(amount, baseCurrency) > 0 ? '+' : '') + money(amount),
      moneyShort: (amount: number) => (hidden ? '•••' : formatCompact(amount, locale, decimals)),
    };
  });

  return remember((state: AppState, language: Language): AppValue => {
    const { demo, household, hideBalances } = state;
    const userId = demo ? null : userIdOf(state);
    const me = household.members.find((member) => userId !== null && member.user_id === userId) ?? null;
    const baseCurrency = household.family?.base_currency || 'VND';
    return {
      ...operations,
      ...household,
      ...rights(demo ? 'viewer' : (me?.family_role ?? null), userId),
      ...moneyTexts(hideBalances, baseCurrency, language),
      session: demo ? null : state.session,
      demo,
      loading: state.loading,
      dataLoading: state.busy || (userId !== null && !(consentHolds(state) && state.loadedFor === userId)),
      householdKnown: state.householdKnown,
      goalsKnown: state.goalsKnown,
      error: loadErrorText(state.loadError, language),
      goalsError: loadErrorText(state.goalsError, language),
      liveAssets: liveAssets(household.assets, household.pending),
      liveLiabilities: liveLiabilities(household.liabilities, household.pending),
      me,
      ownersOf: ownersOf(household.assetOwners),
      allocationsOf: allocationsOf(household.goalAllocations),
      wealthVersion: state.wealthVersion,
      pulse: state.pulse,
      consentOk: state.consentOk,
      hideBalances,
      baseCurrency,
    };
  });
}
