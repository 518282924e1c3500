import { useState } from 'react';

import { useToast } from '@/ui/toast';

export type Refusal = { reason?: string };

/**
 * How a form refuses a save because of one field: `return refuse('name', t('members.noName'))`, and on that field
 * `<Field label={…} refusal={refusalOf('name')}>`. Without a reason the field is only marked.
 */
export function useRefusal<Name extends string>() {
  const showToast = useToast();
  const [refused, setRefused] = useState<Refusal & { name: Name }>();

  /** Returns true, so that a check can hand it on. */
  const refuse = (name: Name, reason?: string): true => {
    if (reason !== undefined) showToast(reason, 'error');
    setRefused({ name, reason });
    return true;
  };
  const refusalOf = (name: Name): Refusal | undefined => (refused?.name === name ? refused : undefined);
  return { refuse, refusalOf };
}
