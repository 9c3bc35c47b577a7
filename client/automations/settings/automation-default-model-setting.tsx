/*
 * Lets people choose the model for an automation's runs and saves the choice at once. The select
 * shows the value from the canvas prop, so a choice appears there after the server has accepted it
 * and the caches are updated. Saving writes the server's answer to the blueprint cache first and
 * then brings the cached canvas in line. If the request fails, the caches keep what they had and a
 * toast tells of it.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useId } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { setCachedPromptBlueprint } from "@/client/library/cache/automation-caches";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { getAutomationDefaultModel } from "@/client/things/automation/automation-canvas";
import { UserFacingModelSelect } from "@/client/things/model/user-facing-model-select";
import {
  type AutomationSettingProps,
  AutomationSettingRow,
  INSTALLED_AUTOMATION_MESSAGE,
} from "./automation-setting";

/** As quiet as the other controls at the right of their settings. */
const SELECT_CLASSES =
  "h-6 gap-1.5 border-0 bg-transparent px-1.5 font-normal shadow-none hover:bg-accent data-popup-open:bg-accent [&>span>span]:justify-end";

/** Chooses the model that an automation's runs work with. */
export function AutomationDefaultModelSetting({
  canvas,
  readOnly = false,
  readOnlyMessage = INSTALLED_AUTOMATION_MESSAGE,
}: AutomationSettingProps) {
  const { user } = useSession();
  const selectId = useId();
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/blueprints/{blueprint_id}");
  // Stands below the hooks because React needs the same hooks in the same order on every render,
  // also while there is no user.
  if (!user) return null;

  // Null is a real choice, passed on as it is, and means that the automation names no model of its
  // own. Errors are caught inside, which is why the caller may drop the promise.
  const save = async (model: string | null) => {
    try {
      const { data } = await mutateAsync({
        params: { path: { blueprint_id: canvas.id } },
        body: { type: "agent", default_model: model },
      });
      // The answer is the blueprint, not the canvas, so this alone would leave the canvas cache
      // with the old model.
      setCachedPromptBlueprint(queryClient, canvas.id, data);
      // The chat beside the automation reads it from the canvas, which may have changed meanwhile.
      const current = queryClient.getQueryData(canvasQueryOptions(canvas.id).queryKey)?.data;
      // The spread copies the canvas as cached after the request, not the prop from before it, so
      // other edits made in between survive. With no canvas in the cache there is nothing to bring
      // in line.
      if (current) syncCanvasCaches(queryClient, current, { ...current, default_model: model });
    } catch (error) {
      // Reached when the request is rejected, before either cache has been written.
      showErrorToast(error, "Failed to update default model");
    }
  };

  // Used in both cases below. A reader of a locked setting sees just this tier, because their own
  // default model is no guide to somebody else's automation; otherwise the user's tier is listed
  // before it.
  const organization = { tierLabel: "Organization", value: user.organization?.default_model };
  return (
    <AutomationSettingRow
      title={<label htmlFor={selectId}>Model</label>}
      description="Override the model this automation should use."
    >
      <UserFacingModelSelect
        id={selectId}
        analyticsPrefix="agent-default-model"
        value={getAutomationDefaultModel(canvas)}
        onChange={(model) => void save(model)}
        explicitDefaultOption
        inheritsFrom={
          readOnly ? [organization] : [{ tierLabel: "User", value: user.default_model }, organization]
        }
        disabled={readOnly}
        disabledTooltip={readOnlyMessage}
        triggerClassName={SELECT_CLASSES}
      />
    </AutomationSettingRow>
  );
}
