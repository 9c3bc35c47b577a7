import { useQuery } from "@tanstack/react-query";
import type { ActionItem, Canvas, CurrentUser } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { canvasActionItemsQueryOptions } from "@/client/core/queries/action-items";
import { canvasQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";

interface CanvasActionItems {
  readonly actionItems: readonly ActionItem[];
  /** Whether each item has a shared document of its own. Else one document holds them all. */
  readonly usePerItemRooms: boolean;
}

/** The changes that are proposed in a canvas. */
export function useCanvasActionItems(canvas: Canvas, user: CurrentUser | null): CanvasActionItems {
  const { action_item_row_storage: hasRows } = useFeaturesConfig().features;
  // Without a user there are no shared documents: the items come with the canvas.
  const usePerItemRooms = hasRows === true && user !== null;
  const ofCanvas = canvas.action_items ?? [];
  const { data } = useQuery({
    ...canvasActionItemsQueryOptions(canvas.id),
    enabled: usePerItemRooms,
    initialData: { data: { action_items: ofCanvas } },
    // They are as old as the canvas that brought them. Later ones are announced.
    initialDataUpdatedAt: () =>
      appQueryClient.getQueryState(canvasQueryOptions(canvas.id).queryKey)?.dataUpdatedAt,
    staleTime: JUST_LOADED_MS,
  });
  if (!usePerItemRooms) return { actionItems: ofCanvas, usePerItemRooms };
  const firstOfEach = new Map(data.data.action_items.toReversed().map((item) => [item.id, item]));
  return { actionItems: [...firstOfEach.values()].reverse(), usePerItemRooms };
}

/** Those that stand under the text: the others have their place in the chat. */
export function useVisibleActionItems(items: readonly ActionItem[]): readonly ActionItem[] {
  const isInlineEnabled = useFeaturesConfig().features.inline_chat_change_proposals === true;
  return isInlineEnabled ? items.filter((item) => item.display_location !== "chat") : items;
}
