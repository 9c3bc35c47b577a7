import type { PinnedItem } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import { apiQueryOptions } from "@/client/core/api/queries";

export type PinnedItemType = PinnedItem["item_type"];
export type PinnedItems = ApiAnswer<"get", "/users/me/pinned-items">;

/** Nobody pins more than fits on a screen; one answer holds them all. */
const LIST_SIZE = 100;

/** What the user keeps at hand in the sidebar, in its order. */
export const pinnedItemsQueryOptions = apiQueryOptions("get", "/users/me/pinned-items", {
  params: { query: { size: LIST_SIZE } },
});

/** The list with a pin at its end, which may have stood elsewhere in it. */
export function withPin(list: PinnedItems | undefined, pin: PinnedItem): PinnedItems {
  const others = list?.data.filter(({ id }) => id !== pin.id) ?? [];
  return { page_info: list?.page_info ?? { has_next_page: false, end_cursor: null }, data: [...others, pin] };
}
