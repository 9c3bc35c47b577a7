import type { ActionItem, ActionItemDisplayField } from "@/api/types";

/** The service's hints on how one field of an item is shown. */
export function getDisplayField(item: ActionItem, key: string): ActionItemDisplayField | undefined {
  return item.display_fields?.find((field) => field.key === key);
}

/** The words that a field shows while nothing is chosen. */
export function getDisplayFieldEmptyLabel(item: ActionItem, key: string, fallback: string): string {
  return getDisplayField(item, key)?.empty_value || fallback;
}
