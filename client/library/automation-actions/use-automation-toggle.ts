/*
 * Works out whether an automation can be switched, how the control is labelled, and carries out
 * the switch. The state shown comes from the promptBlueprint passed in, while changes under way
 * are read from the query client, which all controls share. A switch sends the request, writes the
 * answer to the caches and then tells the user. Controls follow when their own data is renewed
 * from there.
 */
import { useIsMutating, useQueryClient } from "@tanstack/react-query";
import type { PromptBlueprint } from "@/api/types";
import type { ApiParameters } from "@/client/core/api/operations";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { type Click, useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { setCachedPromptBlueprint } from "@/client/library/cache/automation-caches";

type ToggleRequest = ApiParameters<"patch", "/blueprints/{blueprint_id}">;

interface AutomationToggleOptions {
  readonly canvasId: string;
  readonly promptBlueprint: PromptBlueprint | null | undefined;
}

/** What turns an automation on or off. It starts only with something that sets it going. */
export function useAutomationToggle({ canvasId, promptBlueprint }: AutomationToggleOptions) {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/blueprints/{blueprint_id}");
  const { run } = useOneAtATime();
  // The same automation can have a button in view and a menu open.
  const isChanging =
    useIsMutating({
      mutationKey: ["patch", "/blueprints/{blueprint_id}"],
      // A mutation's variables are untyped here, hence the cast; they are undefined before it has
      // been started.
      predicate: ({ state }) => isToggleOf(canvasId, state.variables as ToggleRequest | undefined),
    }) > 0;
  // The defaults also serve a canvas without an automation: it counts as off and unable to start.
  const { enabled: isEnabled = false, triggers = [], channels = [] } = promptBlueprint ?? {};
  // Either kind is enough: no triggers and one channel give 1, so the automation can be activated.
  const canStart = triggers.length + channels.length > 0;

  // An enabled automation with nothing to start it isn't disabled, so it can still be turned off.
  // Turned off, it can't be activated again before it gets a trigger or a channel.
  return {
    isEnabled,
    isChanging,
    isDisabled: !promptBlueprint || isChanging || (!isEnabled && !canStart),
    label: isEnabled ? "Turn off" : "Activate",
    tooltipContent: promptBlueprint ? explain(isEnabled, canStart) : undefined,
    // The new state is the opposite of the one last rendered, so a control with outdated data asks
    // for what its label says.
    handleToggle: (click?: Click) =>
      run(async () => {
        if (!promptBlueprint) return;
        // The path takes the canvas's id, not the id of the blueprint. If the request fails, the
        // await throws and neither the cache nor the success message is reached.
        const { data } = await mutateAsync({
          params: { path: { blueprint_id: canvasId } },
          body: { type: "agent", enabled: !isEnabled },
        });
        // Stores what the service answered, not what was asked for, and the message below goes by
        // the same answer.
        setCachedPromptBlueprint(queryClient, canvasId, data);
        toastSuccess(`${data.name || entityLabels.automation} ${data.enabled ? "activated" : "disabled"}`);
      }, click),
  };
}

function isToggleOf(canvasId: string, request: ToggleRequest | undefined): boolean {
  // A change to other fields of the same automation leaves enabled undefined, so it doesn't block
  // the toggle.
  return request?.params.path.blueprint_id === canvasId && request.body.enabled !== undefined;
}

/**
 * Describes what a click would do, not the present state. An enabled automation comes first,
 * because its triggers don't matter for turning it off.
 */
function explain(isEnabled: boolean, canStart: boolean): string {
  if (isEnabled) return "Will stop scheduled runs and channel responses";
  return canStart
    ? "Will run on schedule and respond when mentioned in channels"
    : "You need to add a trigger to activate this automation";
}
