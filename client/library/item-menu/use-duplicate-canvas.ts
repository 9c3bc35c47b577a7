/*
 * Duplicates a canvas on the service and gives a menu or button the label, the running state and
 * the handler for it. After the answer the canvas lists are invalidated, and then a toast offers
 * to open the copy. Automations that come from a template get other words, since their copy no
 * longer follows the template.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { capitalize } from "@/client/core/format/words";
import { type Click, useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";

/** Makes a copy of a canvas, which the toast leads to. */
export function useDuplicateCanvas(canvas: Canvas) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { mutateAsync } = useApiMutation("post", "/canvas/{canvas_id}/duplicate");
  const { isRunning, run } = useOneAtATime();
  const isAutomation = isAutomationCanvas(canvas);
  // What the Marketplace installed is changed by its updates, never by hand.
  const isToEdit = isAutomation && Boolean(canvas.source_template_canvas_id);

  // Automations have a route of their own, with the id under another parameter name.
  const open = (id: string) =>
    isAutomation
      ? navigate({ to: "/a/$workflowId", params: { workflowId: id } })
      : navigate({ to: "/m/$canvasId", params: { canvasId: id } });

  return {
    label: isToEdit ? "Duplicate to edit" : "Duplicate",
    isDuplicating: isRunning,
    // The click is handed on to `run`, which also supplies `isRunning`, so the work must go
    // through it for the button to show its state.
    duplicate: (click?: Click) =>
      run(async () => {
        const { data } = await mutateAsync({ params: { path: { canvas_id: canvas.id } } });
        // Awaited, so lists in view have been fetched again before the toast speaks of the copy.
        await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
        toastSuccess(
          `${capitalize(canvasTypeNoun(canvas))} ${isToEdit ? "duplicated to edit" : "duplicated"}`,
          {
            description: isToEdit ? "This copy is disconnected from template updates." : undefined,
            action: { label: "Open duplicate", onClick: () => void open(data.id) },
          },
        );
      }, click),
  };
}
