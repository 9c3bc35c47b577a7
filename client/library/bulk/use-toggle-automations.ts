/*
 * Switches the automations behind selected canvases on or off, with one request for each that
 * isn't yet in the wanted state. The selection is narrowed first to blueprints whose state
 * differs, then, when activating, to those that can start. The requests run side by side, each
 * success goes into the caches at once, and toasts sum up the result at the end.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Canvas, PromptBlueprint } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { pluralize } from "@/client/core/format/words";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastInfo, toastSuccess } from "@/client/kit/feedback/toasts";
import { setCachedPromptBlueprint } from "@/client/library/cache/automation-caches";

/** Activates the selected automations or turns them off. Canvases among them stay as they are. */
export function useToggleAutomations(): (selected: readonly Canvas[], enabled: boolean) => Promise<void> {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/blueprints/{blueprint_id}");

  return async (selected, enabled) => {
    // A missing `enabled` counts as off, so turning such an automation off sends nothing.
    const others = selected
      .map(({ prompt_blueprint }) => prompt_blueprint)
      .filter((blueprint) => blueprint != null)
      .filter((blueprint) => (blueprint.enabled ?? false) !== enabled);
    const ready = enabled ? others.filter(canStart) : others;
    if (ready.length === 0) {
      // Nothing to change: the selection has no automations, or they are in the wanted state
      // already.
      if (others.length === 0) return;
      const which = others.length === 1 ? "this automation" : "these automations";
      toastInfo(`Add a trigger or channel to activate ${which}`);
      return;
    }

    const results = await Promise.allSettled(
      ready.map(async (blueprint) => {
        const params = { path: { blueprint_id: blueprint.canvas_id } };
        await mutateAsync({ params, body: { enabled, type: "agent" } });
        // Runs only once the request has succeeded, so a refused change isn't written into the
        // caches.
        setCachedPromptBlueprint(queryClient, blueprint.canvas_id, { enabled });
      }),
    );
    const count = results.filter(({ status }) => status === "fulfilled").length;
    const noun = pluralize(entityLabels.automation, count);
    if (count > 0) toastSuccess(`${count} ${noun} ${enabled ? "activated" : "turned off"}`);
    // The last toast lies on top: what failed isn't to hide behind what worked.
    for (const result of results) if (result.status === "rejected") showErrorToast(result.reason);
  };
}

/**
 * One trigger or one channel is enough; lists left undefined count as empty.
 */
function canStart({ triggers = [], channels = [] }: PromptBlueprint): boolean {
  return triggers.length + channels.length > 0;
}
