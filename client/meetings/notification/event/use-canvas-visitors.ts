import { useEffect } from "react";
import type { Canvas } from "@/api/types";
import {
  type CanvasCollaborator,
  useCanvasCollaborators,
} from "@/client/editor/collaboration/carets/use-canvas-collaborators";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";

/** Everybody who has the canvas open, without being there oneself. */
export function useCanvasVisitors({ id, organization_id: orgId }: Canvas): readonly CanvasCollaborator[] {
  const provider = useLiveCanvasProvider(id, orgId);
  useEffect(() => {
    if (!provider) return undefined;
    provider.retain();
    const leave = provider.view();
    provider.forceSync();
    return () => {
      leave();
      // A view that is only mounted anew takes its hold before this one is given back.
      queueMicrotask(() => provider.release());
    };
  }, [provider]);
  return useCanvasCollaborators({ canvasId: id, orgId, userId: undefined }, { includeLoggedUser: true });
}
