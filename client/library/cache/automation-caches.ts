/*
 * Writes changed blueprint fields into three kinds of cached answers: canvas lists, the single
 * canvas and the pinned items. It sends no request and marks nothing as old, so it belongs after
 * the service has accepted the change.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { Canvas, PromptBlueprint } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import type { PinnedItems } from "@/client/library/pins/pinned-items";
import { patchPromptBlueprintInCanvasLists } from "./canvas-lists";

/** Shows a saved change of an automation's definition wherever the window shows that automation. */
export function setCachedPromptBlueprint(
  queryClient: QueryClient,
  canvasId: string,
  changes: Partial<PromptBlueprint>,
): void {
  // The changes are laid over the old blueprint, so fields that they don't name stay.
  const update = <Item extends Partial<Canvas>>(canvas: Item): Item =>
    canvas.prompt_blueprint
      ? { ...canvas, prompt_blueprint: { ...canvas.prompt_blueprint, ...changes } }
      : canvas;
  patchPromptBlueprintInCanvasLists(queryClient, canvasId, changes);
  // Without a cached answer the updater gives undefined, and no entry is made.
  queryClient.setQueryData(
    canvasQueryOptions(canvasId).queryKey,
    (answer) => answer && { ...answer, data: update(answer.data) },
  );
  queryClient.setQueriesData(
    { queryKey: apiQueryKey("get", "/users/me/pinned-items") },
    (answer?: PinnedItems) => {
      // Undefined leaves the entry and its age alone when no pin is for this canvas.
      if (!answer?.data.some(({ item_id }) => item_id === canvasId)) return undefined;
      const data = answer.data.map((pin) =>
        pin.item_id === canvasId && pin.item !== "inaccessible"
          ? { ...pin, item: update(pin.item as Canvas) }
          : pin,
      );
      return { ...answer, data };
    },
  );
}
