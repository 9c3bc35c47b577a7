/*
 * Reads what an automation may do and edits the restrictions stored on its blueprint. The
 * effective policy is a query of its own, while the editable one goes through the shared
 * restrictions editor, whose saves patch the blueprint and then update the cached copy.
 */
import type { Canvas, StoredRestrictionPolicy } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { appQueryClient, useApiQuery } from "@/client/core/api/queries";
import { syncCachedBlueprint } from "@/client/core/queries/canvases";
import { type RestrictionsEditor, useRestrictionsEditor } from "./use-restrictions-editor";

type AutomationCanvas = Pick<Canvas, "id" | "prompt_blueprint">;

/** What an automation may do: its own policy, and that of whoever it runs as. */
export function useAutomationEffectivePolicy({ id, prompt_blueprint }: AutomationCanvas) {
  // Without a blueprint, or with `run_as_user` unset, the policy is asked for as the current
  // user's.
  const invoker = prompt_blueprint?.run_as_user ? "run_as_user" : "current_user";
  return useApiQuery("get", "/canvas/{canvas_id}/effective_restriction_policy", {
    params: { path: { canvas_id: id }, query: { invoker } },
  });
}

/** An automation's own restrictions. */
export function useAutomationRestrictionsState(
  { id, prompt_blueprint }: AutomationCanvas,
  initialPolicy?: StoredRestrictionPolicy | null,
): RestrictionsEditor {
  // A policy that is passed in goes first; null or undefined falls back to the blueprint's. The
  // automation's id is also the blueprint's id in the request, and another id makes the editor
  // start over.
  return useRestrictionsEditor({
    initialPolicy: initialPolicy ?? prompt_blueprint?.policy,
    syncKey: id,
    async onSave(policy, signal) {
      const { data, error } = await apiClient.PATCH("/blueprints/{blueprint_id}", {
        params: { path: { blueprint_id: id } },
        body: { type: "agent", policy },
        signal,
        keepalive: outlivesPage({ policy }),
      });
      // Leaves the cached blueprint untouched when the save failed.
      if (error) throw error;
      syncCachedBlueprint(appQueryClient, id, data.data);
    },
  });
}
