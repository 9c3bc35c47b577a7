/*
 * Shares a selection of canvases by adding the staged grants to the list that each canvas has now.
 * For each one it reads the current permissions, merges the staged ones in and sends the result,
 * unless the merge changes nothing. changeCanvases runs these side by side, updates the caches and
 * tells failures, so what is left here is to count and word the outcome.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Canvas, CanvasPermission } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { toastInfo, toastSuccess } from "@/client/kit/feedback/toasts";
import { changeCanvases } from "@/client/library/cache/change-canvases";
import { mergeBulkShareGrants, type OrganizationChoice } from "./merge-bulk-share-grants";
import { canvasesDone } from "./selection-texts";

interface AccessForMany {
  readonly staged: readonly CanvasPermission[];
  readonly organizationChoice: OrganizationChoice;
  /** Tells people who are added. */
  readonly notify: boolean;
}

/** Gives the same people access to many canvases. Failures are told here. */
export function useShareCanvases() {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("put", "/canvas/{canvas_id}/permissions");
  const [isSharing, setIsSharing] = useState(false);

  /** Answers whether any canvas was shared. */
  const share = async (canvases: readonly Canvas[], access: AccessForMany): Promise<boolean> => {
    // Ids that needed no PUT. They resolve with their current canvas, so changeCanvases counts
    // them as done and they have to be taken off again below.
    const unchanged = new Set<string>();
    setIsSharing(true);
    const done = await changeCanvases(queryClient, canvases, async ({ id }) => {
      // The whole list is sent: read just before, it gives nobody back what others have taken from them meanwhile.
      const { data: current } = await queryClient.fetchQuery({ ...canvasQueryOptions(id), staleTime: 0 });
      const merged = mergeBulkShareGrants(current, access.staged, access.organizationChoice);
      if (!merged.changed) {
        unchanged.add(id);
        return current;
      }
      const body = { permissions: merged.permissions, notify: access.notify };
      return (await mutateAsync({ params: { path: { canvas_id: id } }, body })).data;
    });
    setIsSharing(false);

    // With 5 canvases, 1 failed and 2 unchanged, `done` holds 4 and 2 were shared. When none was
    // shared, the last message needs the unchanged to match the whole selection, so it isn't said
    // if some failed.
    const sharedCount = done.length - unchanged.size;
    if (sharedCount > 0) {
      toastSuccess(canvasesDone(sharedCount, "shared"));
      if (unchanged.size > 0) toastInfo(canvasesDone(unchanged.size, "already had this access"));
    } else if (unchanged.size === canvases.length) {
      toastInfo("Selected canvases already have this access");
    }
    return sharedCount > 0;
  };
  return { share, isSharing };
}
