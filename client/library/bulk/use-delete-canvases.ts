/*
 * Deletes the owned part of a selection, with three ways out before anything is sent: nothing
 * owned, a recording in progress, or no confirmation. The requests run inside the alert's confirm
 * handler, and the message afterwards counts what was really deleted, not what was selected.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import { toastInfo, toastSuccess } from "@/client/kit/feedback/toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { changeCanvases } from "@/client/library/cache/change-canvases";
import { selectionNoun } from "./selection-texts";

/** Deletes those of the selected canvases that are the user's own, after asking. */
export function useDeleteCanvases(): (selected: readonly Canvas[]) => Promise<void> {
  const queryClient = useQueryClient();
  const { showAlert, showDestructiveAlert } = useAlert();
  const { mutateAsync } = useApiMutation("delete", "/canvas/{canvas_id}");

  return async (selected) => {
    const owned = selected.filter(({ current_permission_level }) => current_permission_level === "owner");
    const [first] = owned;
    // The count of 0 asks for the plural, as in "You can only delete canvases you own".
    if (!first) return void toastInfo(`You can only delete ${selectionNoun(selected, 0)} you own`);
    // Asked on each click, not on render, so a recording started since then is noticed. One
    // recorded canvas stops the whole deletion, including the others.
    const recorded = owned.find(({ id }) => id === getOngoingRecording()?.canvasId);
    if (recorded) {
      const noun = selectionNoun([recorded]);
      await showAlert(`${recorded.title || noun} is currently being recorded.`, {
        description: `You can't delete a ${noun} that is currently being recorded. Stop the recording to delete this ${noun}.`,
        confirmLabel: "Close",
      });
      return;
    }

    const noun = selectionNoun(owned);
    const name = owned.length === 1 ? first.title || noun : `${owned.length} ${noun}`;
    // Two owned out of three give "Only the 2 selected canvases you own will be deleted. " before
    // the warning; if all are owned, it stays empty.
    const only =
      owned.length < selected.length
        ? `Only the ${owned.length} selected ${noun} you own will be deleted. `
        : "";
    await showDestructiveAlert(`Delete ${name}?`, {
      description: `${only}This action cannot be undone.`,
      confirmPendingLabel: "Deleting...",
      onConfirm: async () => {
        const deleted = await changeCanvases(queryClient, owned, async ({ id }) => {
          await mutateAsync({ params: { path: { canvas_id: id } } });
          return undefined;
        });
        if (deleted.length > 0) {
          // The kind of noun comes from what was to be deleted, its number from what was: one
          // success out of two reads "1 canvas deleted".
          toastSuccess(`${deleted.length} ${selectionNoun(owned, deleted.length)} deleted`);
        }
      },
    });
  };
}
