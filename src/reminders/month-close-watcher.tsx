import { usePathname, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

import {
  type ClosingPrompt,
  closingPrompt,
  hasAssetsFor,
  isPeriodClosed,
  periodMonthLabel,
} from '@/closings/closing-prompt';
import { useApp } from '@/core/app-state';
import { isActive } from '@/core/records';
import { deviceKeys } from '@/core/storage';
import { today } from '@/core/today';
import { useText } from '@/i18n/text';
import { useAppLock } from '@/shell/app-lock';
import { useConfirm, useWithdrawQuestion } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { isFormOpen, onFormClosed } from '@/ui/open-forms';

import { markReminded } from './closing-reminder';
import { pendingNotifRoute } from './notice-taps';

/** Until it is clear that no other sheet or page follows the one just closed. */
const FOLLOWING_MS = 1000;

/**
 * Asks a manager at a month's end, once in a run of the app, to close the books. The day may turn, or the household change,
 * while a form or sheet is open: the question waits until that has closed.
 */
export function MonthCloseWatcher() {
  const t = useText();
  const router = useRouter();
  const path = usePathname();
  const confirm = useConfirm();
  const withdrawQuestion = useWithdrawQuestion();
  const { covering } = useAppLock();
  const { session, family, assets, liabilities, snapshots, demo, dataLoading, canManage, wealthVersion } =
    useApp();
  const acted = useRef(false);
  // Who deletes a closing has something to correct first, and is not asked at once to close again.
  const closed = useRef(new Set<string>());
  /** The end of the month that a question is open about. */
  const asking = useRef<string>(null);
  // Whom a question is for; an answer counts only while it is still the same.
  const audience = !demo && canManage && family && session ? `${session.user.id} ${family.id}` : null;
  const present = useRef(audience);
  useEffect(() => {
    present.current = audience;
    closed.current.clear();
    return () => {
      present.current = null; // In a browser the watcher goes with the person.
    };
  }, [audience]);

  function ask({ periodEnd, phase }: ClosingPrompt) {
    return confirm({
      image: SYSTEM.success,
      title: t('closeMonth.promptTitle'),
      message: t(
        phase === 'lastDay' ? 'closeMonth.promptMsg' : 'closeMonth.promptMsgPast',
        periodMonthLabel(periodEnd),
      ),
      confirmLabel: t('closeMonth.promptConfirm'),
      cancelLabel: t('closeMonth.promptCancel'),
    });
  }

  function askAgain({ periodEnd }: ClosingPrompt) {
    return confirm({
      image: SYSTEM.warning,
      title: t('closeMonth.skipTitle', periodMonthLabel(periodEnd)),
      message: t('closeMonth.skipMsg'),
      confirmLabel: t('closeMonth.skipConfirm'),
      cancelLabel: t('closeMonth.skipCancel'),
    });
  }

  const evaluate = useEffectEvent(async (asked: string) => {
    for (const { as_of } of snapshots) closed.current.add(as_of);
    if (asking.current && isPeriodClosed(asking.current, [...closed.current])) {
      // Somebody else in the household was faster.
      asking.current = null;
      withdrawQuestion();
    }
    const reminded = await deviceKeys.remindedClosings.read();
    // The tap on the reminder opens the same screen, and a link may have opened it already. That of the tap which started
    // the app is known only by now.
    if (pendingNotifRoute() === 'monthClose' || path === '/close-month') acted.current = true;
    const prompt = closingPrompt({ today: today(), closedPeriods: [...closed.current], reminded });
    if (!prompt || !hasAssetsFor(prompt.periodEnd, assets) || acted.current || present.current !== asked)
      return;
    // Once closed, the day takes no more purchases by card, of which most households have one that evening.
    const hasCard = liabilities.some((debt) => debt.category === 'CreditCard' && isActive(debt));
    if (prompt.phase === 'lastDay' && hasCard) return;
    if (isFormOpen()) return;
    acted.current = true;
    await markReminded(prompt.key);
    asking.current = prompt.periodEnd;
    const stillOpen = () => present.current === asked && asking.current !== null;
    const agreed = (await ask(prompt)) || (stillOpen() && (await askAgain(prompt)));
    const follows = agreed && stillOpen();
    asking.current = null;
    if (!follows) return;
    router.push({ pathname: '/close-month', params: { periodEnd: prompt.periodEnd } });
  });

  const ready = audience !== null && !dataLoading && !covering && assets.length > 0;
  useEffect(() => {
    if (!ready || !audience) return;
    void evaluate(audience);
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = onFormClosed(() => {
      clearTimeout(timer);
      timer = setTimeout(() => void evaluate(audience), FOLLOWING_MS);
    });
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [ready, audience, wealthVersion]);
  return null;
}
