import { useState } from 'react';

import { useToday } from '@/core/present-day';

/**
 * The state of a form for something new, which proposes today's date. An untouched form that was left open begins anew
 * with the day; one in which somebody has begun keeps the date it shows.
 */
export function useNewForm<T>(begin: () => T) {
  const day = useToday();
  const [form, setForm] = useState(begin);
  const [blank, setBlank] = useState({ form, day });
  if (blank.day !== day && blank.form === form) {
    const fresh = begin();
    setForm(fresh);
    setBlank({ form: fresh, day });
  }
  return [form, setForm] as const;
}
