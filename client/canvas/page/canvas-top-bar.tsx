import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { CanvasSyncStatus } from "@/client/editor/collaboration/sync/canvas-sync-status";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";

interface CanvasTopBarProps {
  readonly canvas: Canvas;
  readonly isDeleted: boolean;
  /** What shows and hides the sides of the page. */
  readonly children?: ReactNode;
}

/** Runs over chat and panel: which canvas this is, who is here, and what can be done with it. */
export function CanvasTopBar({ canvas, isDeleted, children }: CanvasTopBarProps) {
  const { user } = useSession();
  return (
    <PageHeader className="@container">
      <PageHeaderTitle>{canvas.title || "Untitled canvas"}</PageHeaderTitle>
      <div className="flex shrink-0 items-center gap-1">
        {user && !isDeleted && (
          <CanvasSyncStatus
            canvasId={canvas.id}
            orgId={canvas.organization_id}
            userId={user.id}
            collapseOnNarrow
          />
        )}
        {children}
      </div>
    </PageHeader>
  );
}
