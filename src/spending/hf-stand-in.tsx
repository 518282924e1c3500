import { type PropsWithChildren, useState } from 'react';

import { succeeded } from '@/core/outcome';

import { HfContext } from './hf-provider';
import { type LedgerState, START } from './ledger-state';
import { createHfView, type HfOperations } from './ledger-value';

const operations: HfOperations = {
  setView: () => {},
  setPayday: async () => succeeded(),
  setIncludeInWealth: async () => succeeded(),
  reload: async () => {},
  sync: async () => {},
  activate: () => {},
  ensureTxns: () => {},
};

/** Stands in for `HfProvider` in tests and in the gallery, without a backend; the person is "me". */
export function HfStandIn({ children, ...given }: PropsWithChildren<Partial<LedgerState>>) {
  const [viewOf] = useState(() => createHfView(operations));
  return <HfContext value={viewOf({ ...START, person: { id: 'me' }, ...given })}>{children}</HfContext>;
}
