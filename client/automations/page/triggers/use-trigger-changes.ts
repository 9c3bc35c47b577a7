/*
 * Queues the changes to an automation's triggers and channels, so that one request at a time
 * replaces a list. A removal computes its list when its turn comes, from the cache that the change
 * before it has updated. The two saves of a whole list send what the caller made from the
 * blueprint on screen. Failures of those reach the caller, while a failed removal shows a toast.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRef } from "react";
import type { BlueprintUpdate, PromptBlueprint } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { setCachedPromptBlueprint } from "@/client/library/cache/automation-caches";
import { toTriggerWriteList } from "@/client/things/automation/trigger-writes";

type TriggerChange = Pick<BlueprintUpdate, "channels" | "triggers">;

/** Saves what starts an automation. Its lists are sent whole, so that each change waits for the one before. */
export function useTriggerChanges(canvasId: string, shown: PromptBlueprint) {
  const queryClient = useQueryClient();
  const { mutateAsync, isPending } = useApiMutation("patch", "/blueprints/{blueprint_id}");
  // The tail of the queue. A ref keeps it across renders without causing one.
  const lastChange = useRef<Promise<unknown>>(Promise.resolve());

  // `madeFrom` is the blueprint a finished list was based on. Without it, the change is based on
  // the current one.
  const save = (makeChange: (current: PromptBlueprint) => TriggerChange, madeFrom?: PromptBlueprint) => {
    const change = lastChange.current.then(async () => {
      const canvas = queryClient.getQueryData(canvasQueryOptions(canvasId).queryKey)?.data;
      // Read inside `then`, not when the change is asked for: two quick removals from a, b and c
      // must send b,c and then c.
      const current = canvas?.prompt_blueprint ?? shown;
      const body = { type: "agent", ...makeChange(current) } as const;
      // `known` names the ids the change was based on, such as `a,b`, for the one list that is
      // sent. Ids of the other list would say nothing about it.
      const { triggers = [], channels = [] } = madeFrom ?? current;
      // A colleague may have changed the list a moment ago.
      const known = (body.triggers ? triggers : channels).map(({ id }) => id).join();
      const { data } = await mutateAsync({
        params: { path: { blueprint_id: canvasId }, query: { known } },
        body,
      });
      setCachedPromptBlueprint(queryClient, canvasId, data);
    });
    // Whoever asked for the change hears of its failure; the next one is tried all the same.
    lastChange.current = change.catch(() => undefined);
    return change;
  };

  return {
    isPending,
    saveChannels: (channels: TriggerChange["channels"]) => save(() => ({ channels }), shown),
    saveTriggers: (triggers: TriggerChange["triggers"]) => save(() => ({ triggers }), shown),
    removeChannel: (id: string) =>
      save((current) => ({ channels: current.channels?.filter((channel) => channel.id !== id) })).catch(
        (error) => showErrorToast(error, "Failed to remove channel"),
      ),
    removeTrigger: (id: string) =>
      save((current) => ({
        triggers: toTriggerWriteList(current.triggers?.filter((trigger) => trigger.id !== id) ?? []),
      })).catch((error) => showErrorToast(error, "Failed to remove trigger")),
  };
}
