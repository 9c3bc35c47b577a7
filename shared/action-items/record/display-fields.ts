import type { ActionItem, ActionItemDisplayField } from "@/api/types";

/** What the service says of how one field is shown. */
export function getDisplayField(item: ActionItem, key: string): ActionItemDisplayField | undefined {
  return item.display_fields?.find((field) => field.key === key);
}

/** What stands in a field while nothing is chosen. */
export function getDisplayFieldEmptyLabel(item: ActionItem, key: string, fallback: string): string {
  return getDisplayField(item, key)?.empty_value || fallback;
}
