/*
 * Works out once what a canvas's page shows and hands it to the parts through a context. The
 * record is first reduced to a readable one if the canvas was deleted; view, layout and the tab in
 * sight follow from that, and from them whether the text is shown. That last answer then decides
 * about unviewed changes and about when the rest of the page may be drawn. The version history is
 * drawn here too, so that any part can open it through the context.
 */
import { type ReactNode, useState } from "react";
import type { Canvas } from "@/api/types";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useAppEvent } from "@/client/core/api/app-events";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useSession } from "@/client/core/session/session";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { CanvasPageContext } from "./canvas-page-context";
import { CanvasVersionHistory } from "./canvas-version-history";
import { useIsCanvasDeleted } from "./deleted-canvas-notice";
import type { LayoutMode } from "./layout-mode";
import { useCanvasView } from "./use-canvas-view";
import { useIsRecorded } from "./use-is-recorded";
import { usePageLayout } from "./use-page-layout";
import { useTextFirst } from "./use-text-first";
import { useTranscriptFromAddress } from "./use-transcript-from-address";
import { useUnviewedChanges } from "./use-unviewed-changes";

interface CanvasPageProviderProps {
  readonly canvas: Canvas;
  readonly initialLayoutMode: LayoutMode | undefined;
  readonly children: ReactNode;
}

/** Owns what a canvas's page shows, and the history that opens over it. */
export function CanvasPageProvider({ canvas: record, initialLayoutMode, children }: CanvasPageProviderProps) {
  const { user } = useSession();
  const { chatId } = useCurrentCanvas();
  const isDeleted = useIsCanvasDeleted(record.id);
  // Everything below takes this copy and not the record, so that a deletion reaches the view, the
  // edit right and the parts alike.
  const canvas = isDeleted ? toRead(record) : record;
  const hasChats = canvas.type !== "shared" && !isDeleted;

  const view = useCanvasView(canvas, initialLayoutMode);
  const layout = usePageLayout(view, hasChats);
  const isPanelVisible = layout.mode !== "chat-only";
  // Without chats the text is the one tab: even if the view still names "library", this gives
  // "canvas".
  const activePanelTab = hasChats ? view.activePanelTab : "canvas";
  const isTextShown = isPanelVisible && activePanelTab === "canvas";
  // A narrow page has no room for both, so the panel has to close; a wide one goes back to showing
  // them side by side.
  const showChats = layout.isNarrow ? view.closePanel : () => view.setLayoutMode("split");
  useAppEvent("chat-with-action-item", () => {
    // In the split layout the chats are in sight already, and the layout stays as it is.
    if (hasChats && layout.mode === "canvas-expanded") showChats();
  });
  useTranscriptFromAddress(() => view.openPanelTab("transcript"));

  const provider = useLiveCanvasProvider(canvas.id, user && canvas.organization_id);
  const { ready: isTextThere } = useCollaborationReady({ collabProvider: provider });
  const hasUnviewedText = useUnviewedChanges(canvas.id, isTextShown, isTextThere);
  // With another tab in sight, or the panel closed, there is no text to wait for.
  const mayOthersCome = useTextFirst(isTextThere) || !isTextShown;
  const isRecorded = useIsRecorded(canvas);

  const [isHistoryOpen, setIsHistoryOpen] = useState(false);
  const [firstVersionId, setFirstVersionId] = useState<string>();
  // Passing undefined also clears the version of an earlier call, which would otherwise be the
  // first one shown again.
  const openHistoryAt = (versionId: string | undefined) => {
    setFirstVersionId(versionId);
    setIsHistoryOpen(true);
  };

  const page = {
    canvas,
    isDeleted,
    canEdit: canEditCanvas(canvas),
    hasChats,
    chatId,
    view,
    layout,
    activePanelTab,
    isPanelVisible,
    isTextShown,
    hasUnviewedText,
    mayOthersCome,
    isRecorded,
    showChats,
    openHistory: () => openHistoryAt(undefined),
    openHistoryAt,
  };
  return (
    <CanvasPageContext value={page}>
      {children}
      {hasChats && (
        <CanvasVersionHistory
          canvas={canvas}
          open={isHistoryOpen}
          onOpenChange={setIsHistoryOpen}
          initialHistoryId={firstVersionId}
        />
      )}
    </CanvasPageContext>
  );
}

/** Makes a deleted canvas one that can only be read: what was written in it now would be lost. */
function toRead(canvas: Canvas): Canvas {
  return { ...canvas, current_permission_level: "viewer" };
}
