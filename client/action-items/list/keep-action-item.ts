import type { QueryClient } from "@tanstack/react-query";
import type { ActionItem } from "@/api/types";
import { canvasActionItemsQueryOptions } from "@/client/core/queries/action-items";
import { isSameValue } from "@/shared/action-items/record/same-value";

/** Lets the list of a canvas's items say what a card shows by now; null once the card is gone. */
export function keepActionItem(
  queryClient: QueryClient,
  canvasId: string,
  actionItemId: string,
  item: ActionItem | null,
): void {
  queryClient.setQueryData(canvasActionItemsQueryOptions(canvasId).queryKey, (answer) => {
    const items = answer?.data.action_items ?? [];
    const kept = items.find(({ id }) => id === actionItemId);
    // Most reports tell of edits elsewhere in the card's look.
    if (!kept || isSameValue(kept, item)) return answer;
    return {
      data: { action_items: items.flatMap((each) => (each === kept ? (item ?? []) : each)) },
    };
  });
}
