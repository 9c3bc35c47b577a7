import { useMutation, useQueryClient } from "@tanstack/react-query";
import type { Canvas, CanvasPermission } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { canvasQueryOptions, updateCachedCanvas } from "@/client/core/queries/canvases";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { grantsToCanvasShareBody } from "./grants-to-canvas-share-body";

interface PermissionsChange {
  /** Makes the new list of the one that the service has by then. */
  readonly applyTo: (list: readonly CanvasPermission[]) => readonly CanvasPermission[];
  /** Tells people who are added. */
  readonly notify: boolean;
  /** Whether the invitation of this address is e-mailed with this save. */
  readonly sendsInvitation: (email: string) => boolean;
}

/**
 * Saves whom a canvas is shared with. The whole list is sent: it is read once more just before, so that nobody loses
 * what others have granted meanwhile.
 */
export function useSaveCanvasPermissions(canvasId: string) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async ({ applyTo, notify, sendsInvitation }: PermissionsChange): Promise<Canvas> => {
      const { data: current } = await queryClient.fetchQuery({
        ...canvasQueryOptions(canvasId),
        staleTime: 0,
      });
      const permissions = grantsToCanvasShareBody(applyTo(current.permissions ?? [])).map((entry) =>
        entry.email && sendsInvitation(entry.email) ? { ...entry, send_invitation: true } : entry,
      );
      const { data, error } = await apiClient.PUT("/canvas/{canvas_id}/permissions", {
        params: { path: { canvas_id: canvasId } },
        body: { permissions, notify },
      });
      if (error) throw error;
      return data.data;
    },
    onSuccess: (saved) => {
      updateCachedCanvas(queryClient, canvasId, (canvas) => ({ ...canvas, ...accessOf(saved) }));
      // Whoever took away their own access has nothing here any more.
      if (!saved.permissions) {
        void queryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
      }
    },
    onError: (error) => showErrorToast(error),
  });
}

/** The rest of the answer may be older than what the window shows by now. */
function accessOf({ permissions, current_permission_level }: Canvas): Partial<Canvas> {
  return permissions ? { permissions, current_permission_level } : {};
}
