/** Who holds something: the members' names, or `shared` when nobody is named. */
export function ownerLabelOf(
  ids: readonly string[],
  names: ReadonlyMap<string, string>,
  shared: string,
): string {
  return ids.length === 0 ? shared : ids.map((id) => names.get(id) ?? '—').join(', ');
}
