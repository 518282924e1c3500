import { render } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { AppStandIn } from '@/core/app-stand-in';
import type { AppValue } from '@/core/app-value';
import { HfStandIn } from '@/spending/hf-stand-in';
import type { LedgerState } from '@/spending/ledger-state';
import { ConfirmProvider } from '@/ui/confirm';
import { ToastProvider } from '@/ui/toast';

import { standAt, type TestPlace } from './jest-router';

type Given = TestPlace & {
  app?: Partial<AppValue>;
  /** The person's spending ledger. */
  ledger?: Partial<LedgerState>;
};

/** Opens a screen, or a part of one, with all that the app puts around it and no backend. */
export async function openTestScreen(screen: ReactNode, { app = {}, ledger, ...place }: Given = {}) {
  standAt(place);
  const inApp = (value: Partial<AppValue>) => (
    <AppStandIn {...value}>
      <ConfirmProvider>
        <ToastProvider>
          <HfStandIn {...ledger}>{screen}</HfStandIn>
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>
  );
  const { rerender } = await render(inApp(app));
  return {
    /** The app's state changes under the open screen. */
    change: (value: Partial<AppValue>) => rerender(inApp(value)),
  };
}
