import type { SortDirection } from "@/api/types";

/** What an address may say in `sort_direction`. */
export const sortDirections: ReadonlySet<unknown> = new Set<SortDirection>(["asc", "desc"]);

/** The direction that an address gives; anything but the two known words counts as none. */
export function readSortDirection(value: unknown): SortDirection | undefined {
  return sortDirections.has(value) ? (value as SortDirection) : undefined;
}
