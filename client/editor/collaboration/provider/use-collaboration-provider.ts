import { useQuery } from "@tanstack/react-query";
import { useContext, useEffect } from "react";
import type { Canvas } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { type PageView, PageViewContext, useLastingEffect } from "@/client/core/ui/page-view";
import { buildCollaborationDocumentName } from "@/shared/collaboration/document-name";
import type { CollaboratingUser } from "./awareness-state";
import { KorvelCollaborationProvider } from "./window-collaboration";

export interface CollaborationProviderOptions {
  readonly canvas: Pick<Canvas, "id" | "organization_id">;
  /** The signed-in person. Without one nobody collaborates. */
  readonly user: CollaboratingUser | null | undefined;
  readonly isActionItemsCollaboration: boolean;
  readonly actionItemId?: string | undefined;
  readonly enabled?: boolean;
}

/** The provider of a canvas's document, held for as long as the calling view is there. */
export function useCollaborationProvider({
  canvas,
  user,
  isActionItemsCollaboration,
  actionItemId,
  enabled = true,
}: CollaborationProviderOptions): KorvelCollaborationProvider | null {
  const userId = enabled ? user?.id : undefined;
  const provider = userId
    ? findProvider({
        orgId: canvas.organization_id,
        canvasId: canvas.id,
        isActionItems: isActionItemsCollaboration,
        actionItemId,
      })
    : null;
  // The copy is read while the editor is being made.
  if (provider && userId && !isActionItemsCollaboration) provider.openLocalCopy(userId);

  const page = useContext(PageViewContext);
  useLastingEffect(provider, () => (provider ? holdProvider(provider, page) : undefined));
  useEffect(() => provider?.view(), [provider]);

  return provider;
}

function holdProvider(provider: KorvelCollaborationProvider, page: PageView): () => void {
  provider.retain();
  const reload = () => {
    if (page.isInView()) window.location.reload();
    else page.giveUp();
  };
  provider.on("replaced", reload);
  return () => {
    provider.off("replaced", reload);
    // A view that is only mounted anew takes its hold before this one is given back.
    queueMicrotask(() => provider.release());
  };
}

/** The provider of a canvas's content, not held: some editor does that, or nobody. Visitors get none. */
export function useLiveCanvasProvider(
  canvasId: string | null | undefined,
  orgId: string | null | undefined,
): KorvelCollaborationProvider | null {
  const { user } = useSession();
  return findProvider({ orgId: user && orgId, canvasId, isActionItems: false });
}

/** The same for a canvas that this window has loaded, or else one of the signed-in user's organisation. */
export function useCanvasDocumentProvider(
  canvasId: string | null | undefined,
): KorvelCollaborationProvider | null {
  const { user } = useSession();
  // People are invited from other organisations too.
  const { data: orgId } = useQuery({
    ...canvasQueryOptions(canvasId ?? ""),
    enabled: false,
    select: ({ data }) => data.organization_id,
  });
  return useLiveCanvasProvider(canvasId, orgId ?? user?.organization_id);
}

interface SoughtDocument {
  readonly orgId: string | null | undefined;
  readonly canvasId: string | null | undefined;
  readonly isActionItems: boolean;
  readonly actionItemId?: string | undefined;
}

function findProvider({ orgId, canvasId, ...rest }: SoughtDocument): KorvelCollaborationProvider | null {
  if (!orgId || !canvasId) return null;
  const name = buildCollaborationDocumentName({ orgId, canvasId, ...rest });
  return KorvelCollaborationProvider.instanceForDocumentName(name);
}
