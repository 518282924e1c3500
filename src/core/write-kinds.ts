/** What a write does to the records. */
export type WriteKind = 'adds' | 'sets' | 'takesBack' | 'other';

/** They only say how something is from now on. Sent again they do no harm, while a first answer may be true no more. */
const SETS = /\/rpc\/(hf_)?(set_|import_set_|archive_|cancel_|save_settings|edit_)/;

/** So does saving a record that is there. An entry that has changed since the device read it is refused instead. */
const SAVES = /\/rpc\/(hf_)?save_(?!transaction)/;
const IS_THERE = /"p_(goal_)?id":"/;

/** Like an asset's value, a debt's balance is true for its moment only: what others have recorded since counts on. */
export const saysBalance = (content: string) => content.includes('"current_balance":');

const onlySets = (method: string, pathname: string, content: string) =>
  method === 'PATCH'
    ? !saysBalance(content)
    : SETS.test(pathname) || (SAVES.test(pathname) && IS_THERE.test(content));

/** Functions that make a new record, unless they name one. */
const ADDS = /\/rpc\/(create|hf_create|(hf_)?save|pay|charge|wealth_withdraw)_/;

/** What they take away may be the very thing whose answer got lost. */
const TAKES_BACK = /\/rpc\/\w*(delete|revoke|unlink|merge)_/;

/** `record` is the one that the write names, if any. */
export function writeKindOf(
  method: string,
  pathname: string,
  content: string,
  record: string | undefined,
): WriteKind {
  if (method === 'DELETE' || TAKES_BACK.test(pathname)) return 'takesBack';
  if (onlySets(method, pathname, content)) return 'sets';
  return !record && (ADDS.test(pathname) || !pathname.includes('/rpc/')) ? 'adds' : 'other';
}
