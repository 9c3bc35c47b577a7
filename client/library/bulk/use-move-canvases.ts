import { useQueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { changeCanvases } from "@/client/library/cache/change-canvases";
import { MOVE_CHANGES_ACCESS } from "@/client/library/folders/model/use-folder-drop-target";
import { canvasesDone, canvasNoun } from "./selection-texts";

/** Puts canvases into a folder, or with null into none, and answers how many went. Failures are told here. */
export function useMoveCanvases() {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/canvas/{canvas_id}");
  return async (canvases: readonly Canvas[], folder_id: string | null): Promise<number> => {
    const moved = await changeCanvases(queryClient, canvases, async ({ id }) => {
      const { data } = await mutateAsync({ params: { path: { canvas_id: id } }, body: { folder_id } });
      return data;
    });
    return moved.length;
  };
}

/** Takes canvases out of the folder in which they lie, after asking. `sayDone` has the words for how many went. */
export function useRemoveFromFolder(
  sayDone = (count: number) => canvasesDone(count, "removed from folder"),
): (selected: readonly Canvas[]) => Promise<void> {
  const { showConfirmAlert } = useAlert();
  const moveCanvases = useMoveCanvases();
  return async (selected) => {
    const name =
      selected.length === 1
        ? selected[0]?.title || canvasNoun(1)
        : `${selected.length} ${canvasNoun(selected.length)}`;
    const question = { confirmLabel: "Remove", description: MOVE_CHANGES_ACCESS };
    if (!(await showConfirmAlert(`Remove ${name} from folder?`, question))) return;
    const count = await moveCanvases(selected, null);
    if (count > 0) toastInfo(sayDone(count));
  };
}
