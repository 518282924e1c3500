import { useState } from 'react';

import { useKeptState } from '@/core/kept-form';
import { useToday } from '@/core/present-day';

/**
 * The state of a form for something new, which proposes today's date. An untouched form that was left open begins anew
 * with the day; one in which somebody has begun keeps the date it shows. `name` is that of `useKeptState`.
 */
export function useNewForm<T>(begin: () => T, name?: string) {
  const day = useToday();
  const [blank, setBlank] = useState(() => ({ form: begin(), day }));
  const [form, setForm] = useKeptState(name, () => blank.form);
  if (blank.day !== day && blank.form === form) {
    const fresh = begin();
    setForm(fresh);
    setBlank({ form: fresh, day });
  }
  return [form, setForm] as const;
}
