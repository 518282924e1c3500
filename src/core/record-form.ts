import { changedFields } from './changed-fields';
import { useKeptState } from './kept-form';

/**
 * The form of a stored record, which is given as the form would open now. Only what the person edits is held: everything
 * else follows the record, so that the form shows what somebody else has changed meanwhile and never sends it back. `name`
 * is that of `useKeptState`.
 */
export function useRecordForm<T extends object>(
  stored: T,
  name?: string,
): [form: T, change: (fields: Partial<T>) => void] {
  const [edits, setEdits] = useKeptState<Partial<T>>(name, () => ({}), stored);
  const form = { ...stored, ...edits };
  const change = (fields: Partial<T>) =>
    setEdits((held) => ({ ...held, ...changedFields(form, { ...form, ...fields }) }));
  return [form, change];
}
