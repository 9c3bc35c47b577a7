import type { QueryClient } from "@tanstack/react-query";
import type { PromptBlueprint } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { patchPromptBlueprintInCanvasLists } from "./canvas-lists";

/** Shows wherever the window shows an automation that it was activated or turned off. */
export function setAutomationEnabledInCaches(
  queryClient: QueryClient,
  { canvas_id }: Pick<PromptBlueprint, "canvas_id">,
  enabled: boolean,
): void {
  patchPromptBlueprintInCanvasLists(queryClient, canvas_id, { enabled });
  queryClient.setQueryData(canvasQueryOptions(canvas_id).queryKey, (answer) => {
    const blueprint = answer?.data.prompt_blueprint;
    if (!blueprint) return undefined;
    return { ...answer, data: { ...answer.data, prompt_blueprint: { ...blueprint, enabled } } };
  });
}
