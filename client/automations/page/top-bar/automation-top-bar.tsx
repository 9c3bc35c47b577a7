/*
 * Puts the breadcrumbs and marketplace status on the left, and the sync status, actions, menu and
 * side switch on the right. What appears depends on three things: whether the canvas is a
 * template, whether the user may edit it, and whether it is deleted. The width of the bar then
 * hides groups that are present, by container queries rather than by the window's width.
 */
import type { ReactNode } from "react";
import { AutomationMarketplaceStatus } from "@/client/automations/marketplace-status/automation-marketplace-status";
import { RunNowButton } from "@/client/automations/settings/run-now-button";
import { VersionHistoryButton } from "@/client/canvas/history/version-history-button";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useSession } from "@/client/core/session/session";
import { CanvasSyncStatus } from "@/client/editor/collaboration/sync/canvas-sync-status";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { AutomationActivateButton } from "@/client/library/automation-actions/automation-activate-button";
import { CanvasShareControl } from "@/client/library/item-menu/share/canvas-share-control";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AutomationBreadcrumbs } from "./automation-breadcrumbs";
import { AutomationMenuButton } from "./automation-menu-button";

interface AutomationTopBarProps {
  readonly canvas: AutomationCanvas;
  /**
   * Takes away the marketplace status, the sync status and the menu.
   */
  readonly isDeleted: boolean;
  readonly onToggleVersionHistory: () => void;
  readonly onOpenChatUsage?: (() => void) | undefined;
  /** What turns between the sides of a narrow page. */
  readonly children?: ReactNode;
}

/** Runs over an automation and its chats. What there is no room for stands in its menu too. */
export function AutomationTopBar({
  canvas,
  isDeleted,
  onToggleVersionHistory,
  onOpenChatUsage,
  children,
}: AutomationTopBarProps) {
  const { user } = useSession();
  const isTemplate = canvas.canvas_type === "agent_template";
  // Edit rights on a template don't count here, so its owner sees no run, activate, history or
  // share buttons.
  const isEditable = canEditCanvas(canvas) && !isTemplate;
  // As the bar narrows, history and sharing go first, then running and activating, then the two
  // statuses. The menu and the children carry no such limit and stay at any width. History is
  // offered in the menu under the same condition as its button, so hiding the button doesn't take
  // it out of reach. An installed automation has no sync status.
  return (
    <PageHeader className="@container" analyticsCategory="automation-topbar">
      <div className="flex min-w-0 flex-1 items-center gap-1">
        <AutomationBreadcrumbs canvas={canvas} />
        {!isTemplate && !isDeleted && (
          <div className="flex shrink-0 @max-md:hidden">
            <AutomationMarketplaceStatus canvas={canvas} />
          </div>
        )}
      </div>
      <div className="flex shrink-0 items-center gap-1.5">
        {!isTemplate && !canvas.source_template_canvas_id && !isDeleted && (
          <div className="flex @max-md:hidden">
            <CanvasSyncStatus canvasId={canvas.id} orgId={canvas.organization_id} userId={user?.id} />
          </div>
        )}
        {isEditable && (
          <>
            <div className="flex items-center gap-1.5 @max-lg:hidden">
              <RunNowButton canvas={canvas} />
              <AutomationActivateButton canvas={canvas} />
            </div>
            <div className="flex items-center gap-1 @max-4xl:hidden">
              <VersionHistoryButton canvasId={canvas.id} onClick={onToggleVersionHistory} />
              <CanvasShareControl canvas={canvas} />
            </div>
          </>
        )}
        {!isDeleted && (
          <AutomationMenuButton
            canvas={canvas}
            onToggleVersionHistory={isEditable ? onToggleVersionHistory : undefined}
            onOpenChatUsage={onOpenChatUsage}
          />
        )}
        {children}
      </div>
    </PageHeader>
  );
}
