interface Entry {
  readonly id: string;
}

/**
 * Lists are sent whole. One that was made from an older state leaves what others have added since, and doesn't bring
 * back what they have removed. `seen` has the ids of that state; without it nobody says what the sender knew.
 */
export function mergeEdit<Kept extends Entry, Sent extends { readonly id?: string | null }>(
  known: readonly Kept[],
  sent: readonly Sent[],
  seen: readonly string[] | undefined,
  take: (sent: readonly Sent[]) => readonly Kept[],
): Kept[] {
  const isRemoved = (id: string) => seen?.includes(id) && !known.some((entry) => entry.id === id);
  const taken = take(sent.filter(({ id }) => !id || !isRemoved(id)));
  const isAdded = ({ id }: Kept) => seen && !seen.includes(id) && !taken.some((entry) => entry.id === id);
  return [...taken, ...known.filter(isAdded)];
}
