/** A column beside an edge that is moved; in pixels. */
export interface ResizedColumn {
  readonly size: number;
  readonly minSize: number;
  readonly maxSize: number;
}

/** How far the edge between two columns follows: what one gains the other loses, and both keep to their limits. */
export function limitMovement(column: ResizedColumn, next: ResizedColumn, movement: number): number {
  const least = Math.max(column.minSize - column.size, next.size - next.maxSize);
  const most = Math.min(column.maxSize - column.size, next.size - next.minSize);
  // A table narrower than its columns want leaves nothing to move.
  return least > most ? 0 : Math.min(Math.max(movement, least), most);
}
