interface Dated {
  readonly id: string;
  readonly created_at: string;
}

/** The order of messages and events: by time, those of the same or an unreadable time by id. */
export function compareByCreatedAt(a: Dated, b: Dated): number {
  const difference = Date.parse(a.created_at) - Date.parse(b.created_at);
  return difference || a.id.localeCompare(b.id);
}

export function mergeByCreatedAt<A extends Dated, B extends Dated>(
  first: readonly A[],
  second: readonly B[],
): (A | B)[] {
  return [...first, ...second].sort(compareByCreatedAt);
}
