import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import { appQueryClient, useApiQuery } from "@/client/core/api/queries";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { isDesktopApp } from "@/client/core/device/device";
import { updateCachedCanvas } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { CanvasContentEditor } from "@/client/editor/canvas-editor/canvas-content-editor";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { MarkCanvasViewed } from "@/client/editor/canvas-editor/mark-canvas-viewed";
import { useEditorCanvasApi } from "@/client/editor/canvas-editor/use-editor-canvas-api";
import { CanvasCollaborationSync } from "@/client/editor/collaboration/sync/canvas-collaboration-sync";
import { CanvasSyncStatus } from "@/client/editor/collaboration/sync/canvas-sync-status";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useIsCanvasDeleted } from "./deleted-canvas-notice";

const UNTITLED = "Untitled";
/** A click anywhere below the text goes on writing it. What stands around the text is left over. */
const WHOLE_PAGE = isDesktopApp()
  ? "min-h-[calc(100dvh-9rem-var(--topbar-height))]"
  : "min-h-[calc(100dvh-9rem)]";

interface CanvasDocumentProps {
  readonly canvasId: string;
  /** Stands at the end of the bar with the title. */
  readonly actions?: ReactNode;
}

/** A canvas's text under its title. */
export function CanvasDocument({ canvasId, actions }: CanvasDocumentProps) {
  const { user, isLoading } = useSession();
  const { data: canvas } = useApiQuery(
    "get",
    "/canvas/{canvas_id}",
    { params: { path: { canvas_id: canvasId } } },
    // Whoever writes in the shared document has its text there. The page needn't be drawn for every change of it.
    { select: user ? withoutText : wholeCanvas },
  );
  usePageTitle(canvas && (canvas.title || UNTITLED));
  const isDeleted = useIsCanvasDeleted(canvasId);
  // An editor is made for one person: until it is known who that is, there is none.
  if (!canvas || (isLoading && !user)) return null;
  return (
    <>
      {user && (
        <>
          <MarkCanvasViewed canvasId={canvasId} />
          <CanvasCollaborationSync canvasId={canvasId} />
        </>
      )}
      <PageHeader className="@container">
        <h1 className="min-w-0 flex-1 truncate font-medium text-sm">{canvas.title || UNTITLED}</h1>
        {user && !isDeleted && (
          <CanvasSyncStatus
            canvasId={canvasId}
            orgId={canvas.organization_id}
            userId={user.id}
            collapseOnNarrow
          />
        )}
        {actions}
      </PageHeader>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <div className="mx-auto min-h-full max-w-[46rem] px-7 py-10 sm:px-12">
          <Content key={user?.id} canvas={isDeleted ? toRead(canvas) : canvas} />
        </div>
      </div>
    </>
  );
}

function Content({ canvas }: { readonly canvas: Canvas }) {
  const { user } = useSession();
  return (
    <CanvasContentEditor
      canvas={canvas}
      canvasApi={useEditorCanvasApi(canvas)}
      user={user}
      content={canvas.content}
      editorFeatures={useEditorFeatures()}
      markdownEngine={useMarkdownEngine()}
      editorClassName={WHOLE_PAGE}
      autoFocus
      onUpdate={keepText}
      onContentError={tellContentError}
    />
  );
}

function keepText({ id }: Canvas, { content }: Canvas): void {
  updateCachedCanvas(appQueryClient, id, (cached) => ({ ...cached, content }));
}

function tellContentError(error: Error): void {
  reportException(error);
  showErrorToast("An error occurred. Please reload the application.");
}

/** What is written in a canvas that is gone is lost. */
function toRead(canvas: Canvas): Canvas {
  return { ...canvas, current_permission_level: "viewer" };
}

function wholeCanvas({ data }: ApiAnswer<"get", "/canvas/{canvas_id}">): Canvas {
  return data;
}

function withoutText({ data: { content: _, ...canvas } }: ApiAnswer<"get", "/canvas/{canvas_id}">): Canvas {
  return canvas;
}
