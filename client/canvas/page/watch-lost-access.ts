import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useRouter } from "@tanstack/react-router";
import { useEffect } from "react";
import type { Canvas } from "@/api/types";
import { isCanvasAccessNotAllowedError } from "@/client/core/api/api-error";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";

/**
 * Puts out whoever loses access to an open canvas: they see what any stranger sees at its address. This machine keeps no
 * copy of the text either, in which words would wait that nobody takes any more. Draws nothing.
 */
export function WatchLostAccess({ canvas }: { readonly canvas: Canvas }): null {
  const { id, organization_id } = canvas;
  const queryClient = useQueryClient();
  const router = useRouter();
  const { user } = useSession();
  // Nobody in particular loses nothing, and has no part in the shared document.
  const provider = useLiveCanvasProvider(id, user && organization_id);
  const { error } = useQuery({
    ...canvasQueryOptions(id),
    staleTime: JUST_LOADED_MS,
    select: () => true,
  });
  const isLost = isCanvasAccessNotAllowedError(error);

  useEffect(() => {
    if (!isLost) return;
    void provider?.persistence?.remove();
    queryClient.removeQueries({ queryKey: canvasQueryOptions(id).queryKey });
    for (const queryKey of [apiQueryKey("get", "/canvas/"), apiQueryKey("get", "/users/me/pinned-items")]) {
      void queryClient.invalidateQueries({ queryKey });
    }
    void router.invalidate();
  }, [isLost, id, provider, queryClient, router]);
  return null;
}
